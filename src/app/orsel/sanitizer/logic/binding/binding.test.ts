import { cards } from '@orsel/devices/CardController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { settings } from '@orsel/foundation/settings';
import { cardFor } from '@orsel/testing/cardFor';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import type { DiscoveredSanitizer } from '@platform/native/BleModule';
import { type Fault, faults } from '@simulator/cloud/Faults';
import { addNewSanitizer, getQrCodes } from '@simulator/devices/sanitizer/newSanitizer';
import { simulatedWorld } from '@simulator/testing';
import { BleService } from '../BleService';
import { sanitizers } from '../SanitizerLocalController';
import type { BindData } from './BindData';
import { readSanitizerCode } from './bindCodes';
import { toActiveTime } from './bindDevice';

const simulated = simulatedWorld();
beforeAll(() => BleService.getInstance().init());
afterEach(clearCache);

/** Robin's phone, a sanitizer fresh from the shop, and what the catalogue says of its model. */
async function atNewSanitizer(model = 'R-M3') {
  const { world } = simulated;
  const account = world.account('13800000001').addDevices(world.sanitizer());
  const user = world.signIn(account);
  await cardFor(user, account.cardRows()[0]?.deviceId ?? '');
  const sanitizer = addNewSanitizer(world, model);
  const catalogue = await cards().getDevicesProfileInternal();
  const profile = catalogue?.find(({ DeviceModel }) => DeviceModel === model) as DeviceProfile;
  return { world, account, user, sanitizer, profile };
}

test.each(['own', 'general', 'barCode'] as const)(
  'a sanitizer is bound by its code (%s), and from then on opens to what the cloud keeps of its key',
  async (kind) => {
    const { user, account, sanitizer, profile } = await atNewSanitizer();
    const data = await unwrap(sanitizers().getBindData(getQrCodes(sanitizer)[kind]));
    expect(data?.deviceMac).toBe(sanitizer.address);
    if (!data) {
      return;
    }
    await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
    await unwrap(sanitizers().bindOverBle(data, profile));
    expect(account.hasDevice(sanitizer.serial)).toBe(true);
    await unwrap(sanitizers().disConnected(data.deviceMac));

    const card = await cardFor(user, sanitizer.row.deviceId ?? '');
    expect([card.name, card.master]).toEqual([expect.stringContaining('R-M3'), true]);
    await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
    await unwrap(sanitizers().authenticateOverBle(card));
  },
);

test('a sanitizer without a screen is chosen from those around, and bound', async () => {
  const { account, sanitizer, profile } = await atNewSanitizer('R-M2');
  const found: DiscoveredSanitizer[] = [];
  const stop = AppEventBus.addListener('onDiscoverDevice', (device) => found.push(device));
  const { BleMark: marks = '', BleManufacturerId: bleManufacturerId = '' } = profile;
  await unwrap(sanitizers().scanDevices({ marks, bleManufacturerId, timeout: 29_000 }, undefined));
  await waitUntil(() => found.length >= 2);
  stop();
  await sanitizers().stopScan();
  const [waiting] = found.filter(({ manufacturerData }) => manufacturerData[1] === 1);
  expect(waiting?.mac).toBe(sanitizer.address);

  const data = { deviceMac: sanitizer.address, localAuthKey: '', isActive: 0 };
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  await unwrap(sanitizers().bindOverBle(data, profile));
  expect(account.hasDevice(sanitizer.serial)).toBe(true);
});

test.each<[string, number, Partial<BindData>, Fault]>([
  ['the key is another one', 4609, { localAuthKey: '00'.repeat(16) }, {}],
  ['the cloud does not know it', errorCodes.ERR_SANITIZER_NOT_REGISTERED, {}, { code: 4 }],
  ['the cloud fails', errorCodes.ERROR_HTTP_502, {}, { status: 502 }],
])('a sanitizer is not bound when %s, and its link ends', async (_, code, known, fault) => {
  const { world, account, sanitizer, profile } = await atNewSanitizer();
  const data = readSanitizerCode(getQrCodes(sanitizer).own);
  faults(world).set('SANITIZER_BIND', fault);
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  const { failure } = await sanitizers().bindOverBle({ ...data, ...known }, profile);
  expect(failure?.code).toBe(code);
  await waitUntil(() => sanitizer.isAdvertising);
  expect(account.hasDevice(sanitizer.serial)).toBe(false);
});

test('a sanitizer counts as bound when only the answer of the cloud was lost', async () => {
  const { world, account, sanitizer, profile } = await atNewSanitizer();
  const data = readSanitizerCode(getQrCodes(sanitizer).own);
  faults(world).set('SANITIZER_BIND', { cut: true });
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  await unwrap(sanitizers().bindOverBle(data, profile));
  expect(account.hasDevice(sanitizer.serial)).toBe(true);
});

test('a sanitizer stays free when the user leaves before the cloud is asked to bind it', async () => {
  const { account, sanitizer, profile } = await atNewSanitizer();
  const data = readSanitizerCode(getQrCodes(sanitizer).own);
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  const stay = new AbortController();
  const binding = sanitizers().bindOverBle(data, profile, stay.signal);
  stay.abort();
  expect(await binding).toHaveProperty('failure');
  expect(account.hasDevice(sanitizer.serial)).toBe(false);
});

test.each([
  [3500, undefined],
  [5000, errorCodes.ERROR_BLE_ERROR],
])('four answers after %i ms each: they have 15 s together', async (delay, code) => {
  const { sanitizer, profile } = await atNewSanitizer();
  freezeTime();
  const data = { deviceMac: sanitizer.address, localAuthKey: '', isActive: 0 };
  await fastForward(unwrap(sanitizers().connectOverBle(data.deviceMac, profile)));
  sanitizer.faults = { delay };
  const start = Date.now();
  const { failure } = await fastForward(sanitizers().bindOverBle(data, profile));
  expect(failure?.code).toBe(code);
  expect(Date.now() - start).toBeLessThan(15_500);
  jest.useRealTimers();
});

const host = settings.platformUrl;
const none = { deviceMac: '', localAuthKey: '', isActive: 0 };
const key = 'ab'.repeat(16);
const parse = DomainType.SANITIZER_LOCAL_PARSE_BIND_QR_DATA;
test.each<[string, unknown]>([
  [
    `${host}/x?t=11709251200?mac=7c2a3100a001?key=${key}`,
    {
      ...{ deviceMac: '7C:2A:31:00:A0:01', localAuthKey: key.toUpperCase() },
      ...{ isActive: 1, activeTime: 1709251200 },
    },
  ],
  [`${host}/x`, none],
  [`${host}/x?mac=7c2a3100a0?key=${key}`, undefined],
  [`${host}/x?mac=7c2a3100a001?key=${key}00`, undefined],
  // Somebody else's page that looks like it
  [`https://${host.slice(8)}.example/x?mac=7c2a3100a001`, undefined],
  ['MOVA$01$02$02$01$01$1$1$mac=7c2a3100a001', { ...none, deviceMac: '7C:2A:31:00:A0:01' }],
  ['MOVA$01$02$02$01$01$1$1$mac=../../../../', undefined],
  ['MOVA$01$02$02$01$01$1$1$name=Robin', undefined],
])('the code %s is taken for what it holds', async (code, data) => {
  const outcome = await describeOutcome(sanitizers().getBindData(code));
  expect(outcome).toEqual(data ? ['finish', data] : ['error', parse, undefined]);
});

const [earliest, today] = [1_640_966_400_000, Date.UTC(2027, 0, 2, 6)];
test.each([
  ['one that is not in use', 0, today, earliest],
  ['one in use since this morning', 1, today - 3_600_000, today - 3_600_000],
  ['a clock that is ahead', 1, today + 86_400_000, earliest],
  ['a clock that was never set', 1, 0, earliest],
])('the cloud is told a time of activation that can be true: %s', (_, isActive, time, told) => {
  jest.useFakeTimers({ now: today });
  expect(toActiveTime({ isActive, activeTime: time / 1000 })).toBe(told);
  jest.useRealTimers();
});
