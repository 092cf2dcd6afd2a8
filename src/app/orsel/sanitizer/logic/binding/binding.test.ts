/*
 * Tests how a sanitizer is added to an account, against a simulated cloud and simulated Bluetooth
 * devices. Most binding tests follow one path: `addUnboundSanitizer` prepares the world, a QR code
 * or a scan supplies the `BindData`, `connectOverBle` has to come before `bindOverBle`, and the
 * simulated account shows whether the cloud has the device. Faults, delays and a cancellation are
 * injected between these steps. The two tables at the end check the parsing of QR codes and the
 * activation time without any connection.
 */
import { cards } from '@orsel/devices/CardController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { settings } from '@orsel/foundation/settings';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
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

/** Signs in, and places an unbound sanitizer near the phone. */
async function addUnboundSanitizer(model = 'R-M3') {
  const { world } = simulated;
  // The account gets a sanitizer of its own, so that there is a card to load after signing in.
  const account = world.account('13800000001').addDevices(world.sanitizer());
  const user = world.signIn(account);
  await signInAndLoadCard(user, account.cardRows()[0]?.deviceId ?? '');
  // Created separately from the account's devices, so `account.hasDevice` is false for it until a
  // test binds it.
  const sanitizer = addNewSanitizer(world, model);
  const catalogue = await cards().getDevicesProfileInternal();
  // The cast removes `undefined`, so `model` has to be in the catalogue.
  const profile = catalogue?.find(({ DeviceModel }) => DeviceModel === model) as DeviceProfile;
  return { world, account, user, sanitizer, profile };
}

test.each(['own', 'general', 'barCode'] as const)(
  'binds a sanitizer by its QR code (%s), and authenticates with the key from the cloud',
  async (kind) => {
    const { user, account, sanitizer, profile } = await addUnboundSanitizer();
    // Only the sanitizer's own code can contain the key. The general code and the bar code lead to
    // an address with an empty `localAuthKey`, so these rows also cover binding without a known
    // key.
    const data = await unwrap(sanitizers().getBindData(getQrCodes(sanitizer)[kind]));
    expect(data?.deviceMac).toBe(sanitizer.address);
    // Only narrows the type. If `data` were undefined, the expectation above would already have
    // failed.
    if (!data) {
      return;
    }
    await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
    await unwrap(sanitizers().bindOverBle(data, profile));
    expect(account.hasDevice(sanitizer.serial)).toBe(true);
    // Ends the connection used for binding, so that the authentication below happens on a new one.
    await unwrap(sanitizers().disConnected(data.deviceMac));

    const card = await signInAndLoadCard(user, sanitizer.row.deviceId ?? '');
    expect([card.name, card.master]).toEqual([expect.stringContaining('R-M3'), true]);
    await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
    // Receives only the card, not `data`, so the key has to come from the cloud. This shows that
    // the key stored during binding can be decrypted and is the right one.
    await unwrap(sanitizers().authenticateOverBle(card));
  },
);

test('finds a sanitizer without a screen by scanning, and binds it', async () => {
  const { account, sanitizer, profile } = await addUnboundSanitizer('R-M2');
  const found: DiscoveredSanitizer[] = [];
  // Registered before the scan starts, so that no early advertisement is missed.
  const stop = AppEventBus.addListener('onDiscoverDevice', (device) => found.push(device));
  const { BleMark: marks = '', BleManufacturerId: bleManufacturerId = '' } = profile;
  await unwrap(sanitizers().scanDevices({ marks, bleManufacturerId, timeout: 29_000 }, undefined));
  // The sanitizer that is already in the account advertises too.
  await waitUntil(() => found.length >= 2);
  stop();
  await sanitizers().stopScan();
  // The second byte is 1 in pairing mode.
  const [pairing] = found.filter(({ manufacturerData }) => manufacturerData[1] === 1);
  expect(pairing?.mac).toBe(sanitizer.address);

  // A scan yields the address but no key, so the data has the same form as that of a general QR
  // code.
  const data = { deviceMac: sanitizer.address, localAuthKey: '', isActive: 0 };
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  await unwrap(sanitizers().bindOverBle(data, profile));
  expect(account.hasDevice(sanitizer.serial)).toBe(true);
});

/** 4609: the phone isn't authenticated. */
test.each<[string, number, Partial<BindData>, Fault]>([
  ['the key is wrong', 4609, { localAuthKey: '00'.repeat(16) }, {}],
  [
    'the cloud does not know the sanitizer',
    errorCodes.ERR_SANITIZER_NOT_REGISTERED,
    {},
    { code: 4 },
  ],
  ['the cloud fails', errorCodes.ERROR_HTTP_502, {}, { status: 502 }],
])('does not bind a sanitizer when %s, and disconnects', async (_, code, changes, fault) => {
  const { world, account, sanitizer, profile } = await addUnboundSanitizer();
  const data = readSanitizerCode(getQrCodes(sanitizer).own);
  // Affects only the bind request. The connection and the handshake before it work normally.
  faults(world).set('SANITIZER_BIND', fault);
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  const { failure } = await sanitizers().bindOverBle({ ...data, ...changes }, profile);
  expect(failure?.code).toBe(code);
  // The sanitizer advertises again once it is disconnected. That may happen slightly after
  // `bindOverBle` returns, so the test waits for it.
  await waitUntil(() => sanitizer.isAdvertising);
  expect(account.hasDevice(sanitizer.serial)).toBe(false);
});

test('binds a sanitizer even if the response of the cloud is lost', async () => {
  const { world, account, sanitizer, profile } = await addUnboundSanitizer();
  const data = readSanitizerCode(getQrCodes(sanitizer).own);
  // The cloud carries out the request, but its response never arrives. `bindDevice` then asks for
  // the sanitizer's details and finds the key label that it has just created, so it treats the
  // binding as successful.
  faults(world).set('SANITIZER_BIND', { cut: true });
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  await unwrap(sanitizers().bindOverBle(data, profile));
  expect(account.hasDevice(sanitizer.serial)).toBe(true);
});

test('does not bind a sanitizer if the user cancels before the request to the cloud', async () => {
  const { account, sanitizer, profile } = await addUnboundSanitizer();
  const data = readSanitizerCode(getQrCodes(sanitizer).own);
  await unwrap(sanitizers().connectOverBle(data.deviceMac, profile));
  const controller = new AbortController();
  // Not awaited yet, so that the abort comes while binding is in progress. `bindDevice` checks the
  // signal right before it sends the bind request, the last point at which cancelling leaves the
  // account unchanged.
  const binding = sanitizers().bindOverBle(data, profile, controller.signal);
  controller.abort();
  expect(await binding).toHaveProperty('failure');
  expect(account.hasDevice(sanitizer.serial)).toBe(false);
});

// The limit covers all answers together: 4 × 3.5 s = 14 s is within it, but 4 × 5 s = 20 s is not,
// although no single answer takes longer than 5 s.
test.each([
  [3500, undefined],
  [5000, errorCodes.ERROR_BLE_ERROR],
])('limits the handshake to 15 s (four answers, %i ms each)', async (delay, code) => {
  const { sanitizer, profile } = await addUnboundSanitizer();
  freezeTime();
  const data = { deviceMac: sanitizer.address, localAuthKey: '', isActive: 0 };
  await fastForward(unwrap(sanitizers().connectOverBle(data.deviceMac, profile)));
  // Set after connecting, so that only the answers during binding are slow.
  sanitizer.faults = { delay };
  const start = Date.now();
  const { failure } = await fastForward(sanitizers().bindOverBle(data, profile));
  expect(failure?.code).toBe(code);
  // Half a second of tolerance above the limit. Without the limit, the second row would take about
  // 20 s.
  expect(Date.now() - start).toBeLessThan(15_500);
  jest.useRealTimers();
});

const host = settings.platformUrl;
/**
 * The expected result for a code without fields. `readSanitizerCode` also sets `activeTime` to
 * undefined, which `toEqual` ignores.
 */
const emptyBindData = { deviceMac: '', localAuthKey: '', isActive: 0 };
/**
 * 32 hex digits, the exact length that the parser requires. They are in lower case to show that
 * the result is converted to upper case.
 */
const key = 'ab'.repeat(16);
const requestType = DomainType.SANITIZER_LOCAL_PARSE_BIND_QR_DATA;
// Undefined means that the code has to be rejected. The rejected addresses and keys break one rule
// each: `7c2a3100a0` has 10 digits instead of 12, and the key followed by `00` has 34 instead of
// 32. `../../../../` has exactly 12 characters, so only the check for hex digits stops it. The URL
// with the other host isn't recognised as a sanitizer's own code, and as a general code its last
// field doesn't begin with `mac=` or `BAR=`.
test.each<[string, unknown]>([
  [
    // The first digit of `t` is `isActive`, the others are `activeTime`.
    `${host}/x?t=11709251200?mac=7c2a3100a001?key=${key}`,
    {
      deviceMac: '7C:2A:31:00:A0:01',
      localAuthKey: key.toUpperCase(),
      isActive: 1,
      activeTime: 1709251200,
    },
  ],
  [`${host}/x`, emptyBindData],
  [`${host}/x?mac=7c2a3100a0?key=${key}`, undefined],
  [`${host}/x?mac=7c2a3100a001?key=${key}00`, undefined],
  // Another host that contains the platform's name
  [`https://${host.slice(8)}.example/x?mac=7c2a3100a001`, undefined],
  [
    'MOVA$01$02$02$01$01$1$1$mac=7c2a3100a001',
    { ...emptyBindData, deviceMac: '7C:2A:31:00:A0:01' },
  ],
  ['MOVA$01$02$02$01$01$1$1$mac=../../../../', undefined],
  ['MOVA$01$02$02$01$01$1$1$name=Robin', undefined],
])('parses or rejects the QR code %s', async (code, data) => {
  const outcome = await describeOutcome(sanitizers().getBindData(code));
  // Every rejection has the same outcome, so a row doesn't show which check rejected the code.
  expect(outcome).toEqual(data ? ['finish', data] : ['error', requestType, undefined]);
});

const [minActiveTime, now] = [1_640_966_400_000, Date.UTC(2027, 0, 2, 6)];
// Times are in milliseconds here. The first row has a plausible time, so only `isActive` can cause
// the replacement. The third is a full day ahead and thus past the end of the current day, which
// is the upper limit. The last one is before the minimum.
test.each([
  ['a sanitizer that is not in use', 0, now, minActiveTime],
  ['a sanitizer in use since this morning', 1, now - 3_600_000, now - 3_600_000],
  ['a sanitizer whose clock is ahead', 1, now + 86_400_000, minActiveTime],
  ['a sanitizer whose clock was never set', 1, 0, minActiveTime],
])('sends a plausible activation time for %s', (_, isActive, time, expected) => {
  // The upper limit depends on the current date, so the clock has to match `now`.
  jest.useFakeTimers({ now });
  // `toActiveTime` takes seconds but returns milliseconds, hence the division on one side only.
  expect(toActiveTime({ isActive, activeTime: time / 1000 })).toBe(expected);
  jest.useRealTimers();
});
