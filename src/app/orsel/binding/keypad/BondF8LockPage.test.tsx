/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { appWide } from '@orsel/appwide/AppWideController';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { strings } from '@orsel/i18n/strings';
import { handleLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { waitUntil } from '@orsel/testing/waitUntil';
import { endManagement } from '@simulator/devices/lock/atDoor';
import type { LockOptions } from '@simulator/devices/lock/Lock';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { appInfo, catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen } from '@testing-library/react';
import { when } from 'mobx';
import { BondF8LockPage } from './BondF8LockPage';
import { BondF8LockPageStore } from './BondF8LockPageStore';

const simulated = simulatedWorld();
beforeAll(() => PeripheralBleService.getInstance().init(handleLockMessage));
afterEach(() => jest.useRealTimers());

const ok = strings('common.confirmTxt');

/** The phone waits, and the lock finds it. */
async function open({ model = 'Z6R', ...options }: LockOptions = {}, isSelectLock = true) {
  const { world } = simulated;
  const lock = world.lock({ model, ...options });
  await setCurrentUser(world.signIn(world.account('13800000001')));
  const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === model);
  const page = openScreen(BondF8LockPage, { isSelectLock, deviceProfile });
  await waitUntil(() => bluetooth(world).isAdvertising);
  world.clock.advance(2000);
  return { lock, deviceProfile, ...page };
}

async function type(password: string) {
  await screen.findByText(strings('common.lockEnterManageModePopVerifyPasswordTitle'));
  for (const digit of password) {
    fireEvent.click(screen.getByText(digit));
  }
}

test('a new lock gets its first password, and then asks whose phone this is', async () => {
  const { lock, deviceProfile, shows, leads } = await open({ isNew: true });
  await shows(new RegExp(`${lock.serial.slice(0, 2)}\\*{4}${lock.serial.slice(-4)}`));
  await shows(simulated.world.phone.keys.certificateId(1).slice(12));
  await type(settings.initialAdminPassword);
  await leads('replace', 'selectUser', { deviceProfile });
  expect(lock.isVerified).toBe(true);
});

test.each([
  [true, 'authPhoneResult', { retCode: 181 }],
  [false, 'cardManageHomePage', {}],
])('a lock that knows the phone, being added: %s, leads to %s', async (isAdded, route, params) => {
  // In a cellar there is no catalogue to be had.
  publishedDocuments(simulated.world).set(appInfo.totalDeviceProfileUrl, []);
  const { deviceProfile, leads } = await open({ knowsPhone: true }, isAdded);
  await type('135790');
  await leads('replace', route, { ...params, deviceProfile });
});

test.each([
  ['still away', false, 'F8C'],
  ['just back', true, 'Z6R'],
])(
  'a lock is asked at once after a start without a network, which is %s',
  async (_, comes, model) => {
    freezeTime();
    const { world } = simulated;
    world.lock({ model: 'Z6R' });
    jest.spyOn(Config.getInstance(), 'getAppInfo').mockReturnValue(null);
    world.phone.online = false;
    const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === 'F8C');
    const store = new BondF8LockPageStore({ isSelectLock: true, deviceProfile });
    openStore(store);
    await waitUntil(() => !store.isNetwork);
    world.phone.online = comes;
    await waitUntil(() => store.isNetwork === comes && bluetooth(world).isAdvertising);
    world.clock.advance(2000);
    await waitUntil(() => store.lockLogin.hasSentCommand);
    expect(store.lockLogin.deviceProfile?.DeviceModel).toBe(model);
  },
);

test('in the pocket no lock finds the phone, though its Bluetooth is on now', async () => {
  const { world } = simulated;
  const radio = bluetooth(world);
  radio.on = false;
  await setCurrentUser(world.signIn(world.account('13800000001')));
  const { shows } = openScreen(BondF8LockPage, { isSelectLock: true });
  await shows(strings('common.bleNotOpenPopContent'));
  const begins = jest.spyOn(radio, 'advertise');
  world.phone.appState = 'background';
  radio.on = true;
  await waitUntil(() => begins.mock.calls.length > 0 && !radio.isAdvertising);
  const start = jest.spyOn(appWide(), 'startAdvertising');
  world.phone.appState = 'active';
  await waitUntil(() => radio.isAdvertising);
  // Sooner, the start itself would notice.
  await start.mock.results.at(-1)?.value;
  world.phone.appState = 'background';
  await waitUntil(() => !radio.isAdvertising);
});

test('three quick taps on the picture lead straight to the management', async () => {
  const { deviceProfile, shows, leads } = await open();
  const [picture] = screen.getAllByRole('presentation');
  for (const tap of [1, 2, 3]) {
    expect([tap, screen.queryByText('已启用工程模式')]).toEqual([tap, null]);
    fireEvent.click(picture as HTMLElement);
  }
  await shows('已启用工程模式');
  await type('135790');
  await leads('replace', 'cardManageHomePage', { deviceProfile });
});

test('whoever gives five wrong passwords is sent away, and the lock is free', async () => {
  const { lock, press, shows, leads } = await open();
  for (let tries = 1; tries < 5; tries += 1) {
    await type('000000');
    await shows(strings('bondF8Lock.passwordErrorTitle'));
    await press(ok);
  }
  await type('000000');
  await shows(strings('bondF8Lock.passwordErrorLimitTitle'));
  await press(ok);
  await leads('reset', ['mainPage']);
  simulated.world.clock.advance(1000);
  await waitUntil(() => !lock.isConnected);
});

test('a lock that stays silent is left, sooner when the user wants it', async () => {
  simulated.world.lock({ model: 'Z6R' }).faults = { silent: true };
  freezeTime();
  const impatient = openStore(new BondF8LockPageStore({}));
  const hasLeft = () => {
    impatient.screen.onSuperBackClicked();
    return impatient.steps.length > 0;
  };
  await fastForward(waitUntil(hasLeft));
  expect([impatient.steps, impatient.popup()]).toEqual([[['reset', ['mainPage']]], undefined]);
  impatient.close();

  const { popup, press, steps, close } = openStore(new BondF8LockPageStore({}));
  await fastForward(when(() => popup()?.content === strings('bondF8Lock.communicationErrorTitle')));
  press(ok);
  jest.advanceTimersByTime(200);
  expect(steps).toEqual([['reset', ['mainPage']]]);
  close();
});

test('the back key asks before the lock is left', async () => {
  const { lock, press, shows, leads } = await open();
  await type('13');
  simulated.world.phone.emit('BackKey', 'press');
  await shows(strings('bondF8Lock.exitTip'));
  await press(ok);
  await leads('reset', ['mainPage']);
  expect(lock.isVerified).toBe(false);
});

test('a lock that ends the management says so, and leaves the phone as it was', async () => {
  const { lock, shows, press, leads, close } = await open();
  await shows(strings('common.lockEnterManageModePopVerifyPasswordTitle'));
  endManagement(lock);
  await shows(strings('bondF8Lock.disconnectTitle'));
  await press(ok);
  await leads('goBack');
  close();
});

test('the phone can be found neither without Bluetooth nor after the screen has gone', async () => {
  const { world } = simulated;
  bluetooth(world).on = false;
  const lock = world.lock({ model: 'Z6R' });
  const { press, close } = openScreen(BondF8LockPage, { isSelectLock: true });
  const start = jest.spyOn(appWide(), 'startAdvertising');
  await press(strings('common.bleNotOpenPopConfirmButtonTitle'));
  await waitUntil(() => bluetooth(world).isAdvertising);
  // Left at once, the start itself would notice.
  await start.mock.results.at(-1)?.value;
  close();
  await waitUntil(() => !bluetooth(world).isAdvertising);
  world.clock.advance(5000);
  expect(lock.isConnected).toBe(false);
});
