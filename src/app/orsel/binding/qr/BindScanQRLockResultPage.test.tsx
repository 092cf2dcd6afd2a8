/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { faults } from '@simulator/cloud/Faults';
import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import { buildSmsBindingUrl } from '@simulator/devices/lock/smsBinding';
import { catalogue } from '@simulator/sample/documents';
import { buildGeneralQrText } from '@simulator/sample/generalQrCode';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { when } from 'mobx';
import { BindScanQRLockResultPage } from './BindScanQRLockResultPage';
import { BindScanQRLockResultPageStore } from './BindScanQRLockResultPageStore';
import type { LockCodeError } from './parseLockCode';

const app = simulatedWorld();
afterEach(() => jest.useRealTimers());

type Reason =
  | LockCodeError
  | 'repeatAddTitle'
  | 'deviceNotActiveTitle'
  | 'lockAddFailedTitle'
  | 'sendCodeSuccessTitle'
  | 'checkingBindResultTitle';
const text = (name: Reason) => strings(`bindScanQRLockResultPage.${name}`);
const ok = strings('common.confirmTxt');

function profileOf(model: string): DeviceProfile {
  const profile = catalogue.find(({ DeviceModel }) => DeviceModel === model);
  if (!profile) {
    throw new Error(`No model ${model}`);
  }
  return profile;
}

/** Robin, who has a lock already, stands at a new one. */
async function atNewLock(model = 'Z3R') {
  const { account, generalLock: old, user } = createLockOwner(app.world, 'H1R');
  await cardFor(user, old.deviceId);
  const generalLock = getGeneralLock(app.world.lock({ model, isNew: true }));
  const code = JSON.parse(generalLock.binding?.getQrText(account) ?? '');
  return { account, old, generalLock, code, deviceProfile: profileOf(model) };
}

test('a lock belongs to whoever has typed its code there, under the name that they give it', async () => {
  const { account, generalLock, code, deviceProfile } = await atNewLock();
  const QRResult = buildGeneralQrText('Z3R', JSON.stringify(code));
  const { shows, press, write, steps, leads } = openScreen(BindScanQRLockResultPage, {
    deviceProfile,
    QRResult,
  });
  await shows(code.sms);
  generalLock.binding?.typeCode();
  await press(strings('bindScanQRLockResultPage.inputCompletedTitle'));
  await shows('请输入自定义设备名称');
  await write(' ');
  await press(ok);
  await shows('请输入设备名称');
  await write('a name longer than 20');
  await press(ok);
  await shows('设备名称最大支持20个字符');

  faults(app.world).set('SET_LOCK_DISPLAY_NAME', { code: 7, times: 1 });
  await write('Back door');
  await press(ok);
  await shows(strings('errorMessage.ERROR_UPDATE_LOCK_REMARKS_ERROR'));
  expect(steps).toEqual([]);
  await press(ok);
  const lockInfo = expect.objectContaining({ deviceId: generalLock.deviceId, name: 'Back door' });
  await leads('reset', ['mainPage'], ['lockDetailPage', { lockInfo }]);
  expect(account.deviceNames.get(generalLock.lock.serial)).toBe('Back door');
});

test('without a wish the lock gets a name from its model, or keeps the one it has', async () => {
  const { generalLock, code, deviceProfile } = await atNewLock('W7');
  const { shows, press, leads } = openScreen(BindScanQRLockResultPage, {
    deviceProfile: { ...deviceProfile, ProductName: 'A very long lock' },
    QRResult: JSON.stringify(code),
  });
  await shows(text('checkingBindResultTitle'));
  faults(app.world).set('GENERAL_LOCK_GET_BIND_STATUS', { status: 500, times: 1 });
  await shows(strings('errorMessage.serverApiError'));
  generalLock.binding?.typeCode();
  await shows('请输入自定义设备名称');
  const name = `A very long lock ${generalLock.lock.serial.slice(-4, -1)}`;
  expect(screen.getByDisplayValue(name)).toBeTruthy();
  faults(app.world).set('SET_LOCK_DISPLAY_NAME', { unreachable: true });
  await press(strings('common.cancelTxt'));
  const lockInfo = expect.objectContaining({ deviceId: generalLock.deviceId });
  await leads('reset', ['mainPage'], ['lockDetailPage', { lockInfo }]);
});

test('whoever does not wait for the name has the lock, and then finds it by that name', async () => {
  const { generalLock, code, deviceProfile } = await atNewLock('W7');
  freezeTime();
  const { shows, write, press, leads } = openScreen(BindScanQRLockResultPage, {
    deviceProfile,
    QRResult: JSON.stringify(code),
  });
  await fastForward(shows(text('checkingBindResultTitle')));
  generalLock.binding?.typeCode();
  await fastForward(write('Back door'));
  faults(app.world).set('SET_LOCK_DISPLAY_NAME', { delay: 5000 });
  await fastForward(press(ok));
  await fastForward(press(strings('common.dontWaitTxt')));
  const lockInfo = expect.objectContaining({ deviceId: generalLock.deviceId, name: 'Back door' });
  await fastForward(leads('reset', ['mainPage'], ['lockDetailPage', { lockInfo }]));
});

type Code = Readonly<Record<string, unknown>>;
const general = (code: Code, model = 'Z3R') => buildGeneralQrText(model, JSON.stringify(code));
const byAddress = { AddMethod: 'TLScanQR' } as const;
const make = { v: 2, subMF: 'A', subBrand: 'B', subModel: 'C' };

test.each<[string, Reason, DeviceProfile, (code: Code) => string]>([
  ['no code', 'scanQRContent', {}, () => '['],
  ['a code without its task', 'scanQRContent', {}, ({ tId: _, ...code }) => JSON.stringify(code)],
  [
    'a code for another phone',
    'phoneNumberNotMatchTitle',
    {},
    (code) => general({ ...code, mobile: '8613900000002' }),
  ],
  ['that of another model', 'deviceNotMatchTitle', {}, (code) => general(code, 'W7')],
  ['that of another make', 'deviceNotMatchTitle', {}, (code) => general({ ...code, ...make })],
  ['that of no make', 'scanQRContent', {}, (code) => general({ ...code, v: 2 })],
  ['that of another family', 'scanQRContent', byAddress, (code) => JSON.stringify(code)],
  ["a stranger's address", 'scanQRContent', byAddress, () => 'https://a.test/j2'],
])('%s binds no lock', async (_, reason, change, read) => {
  const { code, deviceProfile } = await atNewLock();
  const { shows, press, steps } = openScreen(BindScanQRLockResultPage, {
    deviceProfile: { ...deviceProfile, ...change },
    QRResult: read(code),
  });
  await shows(text(reason));
  await press(ok);
  expect(steps).toEqual([['goBack']]);
});

test.each<[string, Reason, (there: Awaited<ReturnType<typeof atNewLock>>) => Code]>([
  [
    'somebody else has bound',
    'repeatAddTitle',
    ({ generalLock }) => {
      generalLock.binding = undefined;
      return {};
    },
  ],
  ['the user has bound', 'repeatAddTitle', ({ old }) => ({ dId: old.deviceId.toUpperCase() })],
  ['nobody has activated', 'deviceNotActiveTitle', () => ({ dId: 'unknown' })],
])('a lock that %s is not bound', async (_, reason, change) => {
  const there = await atNewLock();
  const { shows, press, steps } = openScreen(BindScanQRLockResultPage, {
    deviceProfile: there.deviceProfile,
    QRResult: JSON.stringify({ ...there.code, ...change(there) }),
  });
  await shows(text(reason));
  await shows(text('lockAddFailedTitle'));
  await press(ok);
  expect(steps).toEqual([['goBack']]);
});

test('a lock that takes its code by itself is waited for, and may need help', async () => {
  const { code, deviceProfile } = await atNewLock('W7');
  freezeTime();
  const store = new BindScanQRLockResultPageStore(deviceProfile, general(code, 'W7'));
  const { close } = openStore(store);
  await fastForward(when(() => store.bindState === 'checking'));
  const begin = Date.now();
  faults(app.world).set('GENERAL_LOCK_GET_BIND_STATUS', { code: 7 });
  await fastForward(when(() => store.showBindTipBtn));
  expect(Math.round((Date.now() - begin) / 1000)).toBe(8);
  await fastForward(when(() => store.bindState === 'timedOut'));
  expect(Math.round((Date.now() - begin) / 1000)).toBe(118);
  close();
});

test('a lock that knows phones by their numbers has an SMS sent', async () => {
  const { account } = await atNewLock();
  const lock = app.world.lock({ model: 'J2R', isNew: true });
  const scanned = { deviceProfile: profileOf('J2R'), QRResult: buildSmsBindingUrl(lock, account) };
  app.world.phone.online = false;
  const inVain = openScreen(BindScanQRLockResultPage, scanned);
  await inVain.shows(strings('errorMessage.networkError'));
  inVain.close();
  app.world.phone.online = true;

  const { shows, press, leads, close } = openScreen(BindScanQRLockResultPage, scanned);
  await shows(text('sendCodeSuccessTitle'));
  await press(ok);
  await leads('reset', ['mainPage']);
  app.world.clock.advance(8000);
  expect(account.hasDevice(lock.serial)).toBe(true);
  close();

  const again = openScreen(BindScanQRLockResultPage, scanned);
  await again.shows(text('repeatAddTitle'));
  await again.press(ok);
  await again.shows(text('lockAddFailedTitle'));
  expect(again.steps).toEqual([]);
});
