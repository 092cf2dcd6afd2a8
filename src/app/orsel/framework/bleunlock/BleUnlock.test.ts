import { strings } from '@orsel/i18n/strings';
import { handleLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import type { LockOptions } from '@simulator/devices/lock/Lock';
import { lockRegistry } from '@simulator/devices/lock/LockRegistry';
import { flagBits } from '@simulator/devices/lock/usersAndKeys';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { isValidElement } from 'react';
import { BasePageStore } from '../BasePageStore';
import { overlayStack } from '../overlay/overlayStack';
import { BleUnlock } from './BleUnlock';
import { BleUnlockDialog } from './BleUnlockDialog';
import { BleUnlockStatus } from './BleUnlockStatus';
import { unlockRefusalReason } from './unlockRefusalReason';

const { NONE, UNLOCKING, UNLOCKED, FAILED, TIMED_OUT } = BleUnlockStatus;

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
  readonly bleUnlock = new BleUnlock(this);
}

const simulated = simulatedWorld();
const bleService = PeripheralBleService.getInstance();

beforeAll(() => bleService.init(handleLockMessage));
// Fakes timers only, so that the app and the simulated phone can still exchange messages.
beforeEach(freezeTime);
afterEach(() => jest.useRealTimers());

function startUnlock(lock?: LockOptions) {
  const { world } = simulated;
  world.signIn(world.account('13800000001'));
  if (lock) {
    world.lock(lock);
  }
  const store = new DoorPageStore();
  const opened = openStore(store);
  const unlock = store.bleUnlock;
  // Key type 1: the user's QEV key.
  const started = unlock.start(1);
  return {
    ...opened,
    store,
    world,
    unlock,
    /** Resolves when the phone advertises or a popup explains why it can't. */
    started,
    startAgain: () => unlock.start(1),
    waitForStatus: (status: BleUnlockStatus) => when(() => unlock.status === status),
    isDialogOpen: () =>
      overlayStack.overlays.some(
        ({ content }) => isValidElement(content) && content.type === BleUnlockDialog,
      ),
    hasDoorOpened: () =>
      world.events.all('world').some(({ title }) => title.startsWith('The phone opens')),
  };
}

/** In the simulation, a lock finds an advertising phone after this time. */
const letLockFindPhone = () => jest.advanceTimersByTime(1500);

test('opens the door, and keeps the dialog open while the handle can be pressed', async () => {
  const { unlock, waitForStatus, isDialogOpen, unmount } = startUnlock({ knowsPhone: true });
  const coveredStore = new DoorPageStore();
  const coveredScreen = openStore(coveredStore);
  await waitForStatus(UNLOCKING);
  letLockFindPhone();
  await waitForStatus(UNLOCKED);
  // The result of the lock only concerns the store that has started the unlock.
  expect(coveredStore.bleUnlock.status).toBe(NONE);

  const seconds = [unlock.secondsLeft];
  while (isDialogOpen()) {
    jest.advanceTimersByTime(1000);
    seconds.push(unlock.secondsLeft);
  }
  expect(seconds).toEqual([5, 4, 3, 2, 1, 0]);
  expect(await bleService.checkLockConnected()).toBe(false);
  coveredScreen.unmount();
  unmount();
});

test("offers a retry when the lock refuses to open, and when the user doesn't touch it in time", async () => {
  const {
    unlock,
    startAgain,
    waitForStatus,
    isDialogOpen,
    popup,
    pressPopupButton,
    world,
    unmount,
  } = startUnlock({});
  await waitForStatus(UNLOCKING);
  letLockFindPhone();
  // The lock refuses because it doesn't know the phone.
  await waitForStatus(FAILED);
  expect(unlockRefusalReason(unlock.refusalCode)).toBe(strings('common.bleUnlockNoKeyTip'));

  bluetooth(world).on = false;
  await startAgain();
  expect([popup()?.content, isDialogOpen()]).toEqual([
    strings('common.bleNotOpenPopContent'),
    true,
  ]);
  pressPopupButton(strings('common.bleNotOpenPopConfirmButtonTitle'));

  // No lock is near the phone.
  lockRegistry(world).current = undefined;
  await startAgain();
  await waitForStatus(UNLOCKING);
  jest.advanceTimersByTime(12_000);
  await waitForStatus(TIMED_OUT);
  overlayStack.handleBackKey();
  expect(isDialogOpen()).toBe(false);
  unmount();
});

test.each([
  ['the phone', 'keys', 'common.bleUnlockPhoneDisabledTip'],
  ['its user', 'users', 'common.bleUnlockUserDisabledTip'],
] as const)('explains that the lock has suspended %s', async (_, suspended, reason) => {
  const { unlock, waitForStatus, world, unmount } = startUnlock({ knowsPhone: true });
  await waitForStatus(UNLOCKING);
  const [lock] = lockRegistry(world).all;
  // Adds the phone's key to the lock, so that the key or its user can be suspended before the unlock.
  lock?.identifyPhone(world.phone.keys.certificateId(1));
  for (const userOrKey of lock?.[suspended] ?? []) {
    userOrKey.flags |= flagBits.forbidden;
  }
  letLockFindPhone();
  await waitForStatus(FAILED);
  expect(unlockRefusalReason(unlock.refusalCode)).toBe(strings(reason));
  unmount();
});

test.each([
  ['the user presses the back key', () => overlayStack.handleBackKey()],
  ['the screen closes', undefined],
])('stops advertising when %s', async (_, stop) => {
  const { waitForStatus, isDialogOpen, hasDoorOpened, unmount } = startUnlock({ knowsPhone: true });
  await waitForStatus(UNLOCKING);
  (stop ?? unmount)();
  // Calls are handled in order, so the phone has stopped advertising when this one returns.
  await bleService.checkLockConnected();
  letLockFindPhone();
  expect([isDialogOpen(), hasDoorOpened()]).toEqual([false, false]);
  unmount();
});

test('stops advertising in the background, and offers a retry when the user returns', async () => {
  const { waitForStatus, unlock, hasDoorOpened, world, unmount } = startUnlock({
    knowsPhone: true,
  });
  await waitForStatus(UNLOCKING);
  world.phone.appState = 'inactive';
  expect(unlock.status).toBe(UNLOCKING);
  world.phone.appState = 'background';
  await waitForStatus(TIMED_OUT);
  await bleService.checkLockConnected();
  letLockFindPhone();
  expect([bluetooth(world).isAdvertising, hasDoorOpened()]).toEqual([false, false]);
  unmount();
});

test.each([
  ['the screen closes', ({ unmount }: ReturnType<typeof startUnlock>) => unmount()],
  [
    'the user cancels',
    ({ store }: ReturnType<typeof startUnlock>) => store.pendingTasks.cancelAll(),
  ],
  [
    'the app goes into the background',
    ({ world }: ReturnType<typeof startUnlock>) => {
      world.phone.appState = 'background';
    },
  ],
])('stops advertising if %s just before the phone starts to advertise', async (_, leave) => {
  const opened = startUnlock({ knowsPhone: true });
  const { started, hasDoorOpened, world } = opened;
  const radio = bluetooth(world);
  const advertise = radio.advertise.bind(radio);
  jest.spyOn(radio, 'advertise').mockImplementation((...args) => {
    leave(opened);
    return advertise(...args);
  });
  await started;
  await bleService.checkLockConnected();
  letLockFindPhone();
  expect(hasDoorOpened()).toBe(false);
});

test('closes the screen and opens the settings if the Bluetooth permission is missing', async () => {
  simulated.world.phone.refusedPermissions.add('android.permission.BLUETOOTH_SCAN');
  const { started, pressPopupButton, navigationCalls, world, isDialogOpen, unmount } = startUnlock({
    knowsPhone: true,
  });
  await started;
  expect(isDialogOpen()).toBe(false);
  pressPopupButton(strings('common.confirmTxt'));
  expect(navigationCalls).toEqual([['goBack']]);
  await world.events.next('link', ({ title }) => title.includes('settings'));
  unmount();
});

test("opens the Bluetooth settings on iOS, where apps can't enable Bluetooth", async () => {
  const { phone, events } = simulated.world;
  phone.properties = { ...phone.properties, os: 'ios' };
  await simulated.restartApp();
  bluetooth(simulated.world).on = false;
  const { popup, pressPopupButton, unmount } = startUnlock({ knowsPhone: true });
  await when(() => popup() !== undefined);
  pressPopupButton(strings('common.bleNotOpenPopConfirmButtonTitle'));
  await events.next('link', ({ title }) => title === 'Bluetooth settings');
  unmount();
});

test('asks for consent if the phone has no secure key storage', async () => {
  simulated.world.phone.keys.hasSecureHardware = false;
  const { waitForStatus, popup, pressPopupButton, unmount } = startUnlock({ knowsPhone: true });
  await when(() => popup() !== undefined);
  expect(popup()?.content).toBe(strings('common.notSupportSafeZonePopContent'));
  pressPopupButton(strings('common.confirmTxt'));
  await waitForStatus(UNLOCKING);
  letLockFindPhone();
  await waitForStatus(UNLOCKED);
  unmount();
});
