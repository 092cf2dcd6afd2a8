/*
 * Tests the countdowns and exits of management mode, and the waits for a lock's answer, on small
 * stores mounted with `openStore`. The exit and heartbeat calls are mocked, the command to send is
 * passed in as a function, and answers are injected through `handleMessage`. The tests then
 * compare the popup or toast, the sent commands and the navigation. Time is faked, so each
 * countdown, timeout or exit delay ends when the test advances the clock.
 */
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import { openStore } from '@orsel/testing/openStore';
import { runInAction } from 'mobx';
import { overlayStack } from '../overlay/overlayStack';
import { ManagedLockStore } from './ManagedLockStore';
import { ManagedSanitizerStore } from './ManagedSanitizerStore';

/**
 * `deleteKey` takes the send step as a parameter, so a test decides whether sending fails and when
 * answers arrive.
 */
class LockStore extends ManagedLockStore {
  readonly name = 'LockStore';
  deleteKey = (send: () => Operation<void>) => this.sendCommand(send, ble.BLE_P_CMD_KEY_DELETE_RET);
}

class SanitizerStore extends ManagedSanitizerStore {
  readonly name = 'SanitizerStore';
}

const succeed = async () => ({ data: undefined });

/**
 * Opens a store whose exit and heartbeat calls are recorded in `sentCommands` in the order they
 * happen, instead of going to the lock.
 */
function open() {
  const store = new LockStore();
  const lock = managedLock();
  const sentCommands: string[] = [];
  const recordCommand = (command: string) => () => {
    sentCommands.push(command);
    return succeed();
  };
  jest.spyOn(lock, 'sendExitManage').mockImplementation(recordCommand('exit'));
  jest.spyOn(lock, 'sendHeartBeatData').mockImplementation(recordCommand('heartbeat'));
  return { store, sentCommands, ...openStore(store) };
}

const setFocused = (store: LockStore, isFocused: boolean) =>
  runInAction(() => {
    store.isFocused = isFocused;
  });

const home = ['reset', ['mainPage']];
const countdownText = (count: number) => strings('common.exitManageModeContent', { count });

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('exits management mode after a countdown of ten seconds, unless the user continues', () => {
  const { store, sentCommands, popup, pressPopupButton, navigationCalls, unmount } = open();
  store.superOnShowManageTimeOutPop();
  // After 9 of the 10 seconds the popup shows 1. The second prompt below must restart the count at
  // 10.
  jest.advanceTimersByTime(9000);
  expect(popup()?.content).toBe(countdownText(1));
  store.superOnShowManageTimeOutPop();
  expect(popup()?.content).toBe(countdownText(10));
  pressPopupButton(strings('common.exitManageModeContinueButtonTitle'));
  // Twice the length of the countdown, so a timer that survived the button press would show up as
  // an exit.
  jest.advanceTimersByTime(20_000);
  expect([popup(), navigationCalls, sentCommands]).toEqual([undefined, [], ['heartbeat']]);

  store.superOnShowManageTimeOutPop();
  jest.advanceTimersByTime(10_000);
  expect([popup(), sentCommands]).toEqual([undefined, ['heartbeat', 'exit']]);
  // The exit command goes out when the countdown ends, but navigation follows 200 ms later, so the
  // clock has to move on.
  jest.advanceTimersByTime(20_000);
  expect(navigationCalls).toEqual([home]);
  unmount();
});

// Each case reaches `exitUnattended` in its own way. An hour overdue is more than 10 × 1000 ms, so
// no countdown starts. The clock jump ends the countdown while the last number shown is still
// above 2. In the last case no management screen has focus at the end.
test.each<[string, (store: LockStore) => void]>([
  ['the app was suspended for an hour', (store) => store.superOnShowManageTimeOutPop(3_600_000)],
  [
    'the app was suspended during the countdown',
    (store) => {
      store.superOnShowManageTimeOutPop();
      // Moves the clock without firing timers, as when the app is suspended. The next second then
      // finds the countdown already over.
      jest.setSystemTime(Date.now() + 12_000);
      jest.advanceTimersByTime(1000);
    },
  ],
  [
    'another screen covered the countdown',
    (store) => {
      store.superOnShowManageTimeOutPop();
      setFocused(store, false);
      jest.advanceTimersByTime(10_000);
      // Focus returns after the countdown, and the message must still be there for the user.
      setFocused(store, true);
    },
  ],
])('shows that management mode has ended if the user missed the countdown: %s', (_, startExit) => {
  const { store, sentCommands, popup, pressPopupButton, navigationCalls, unmount } = open();
  startExit(store);
  // The device is told at once, while navigation waits for the button, however long that takes.
  expect(sentCommands).toEqual(['exit']);
  jest.advanceTimersByTime(20_000);
  expect([popup()?.content, navigationCalls]).toEqual([
    strings('common.manageModeEndedContent'),
    [],
  ]);
  pressPopupButton(strings('common.confirmTxt'));
  // No clock step is needed here, because this button resets to the main page directly, without
  // the exit delay.
  expect(navigationCalls).toEqual([home]);
  unmount();
});

test('exits only once for a firmware update, even if the user confirms before the countdown ends', () => {
  const { store, sentCommands, popup, pressPopupButton, navigationCalls, unmount } = open();
  const upgrade = strings('common.lockUpdatePopUpgradeTitle');
  const message = (count: number) =>
    strings('common.lockUpdatePopContentTitle', {
      updateType1: upgrade,
      updateType2: upgrade,
      count,
    });
  // 1 selects the word "upgrade" instead of "update".
  store.superOnShowLockUpdateResultPop(1);
  expect(popup()?.content).toBe(message(5));
  jest.advanceTimersByTime(4000);
  expect(popup()?.content).toBe(message(1));
  pressPopupButton(strings('common.lockUpdatePopConfirmButtonTitle'));
  // Covers the last second of the countdown and the 200 ms exit delay. A countdown that kept
  // running would add a second exit and a second navigation.
  jest.advanceTimersByTime(20_000);
  expect([popup(), navigationCalls, sentCommands]).toEqual([undefined, [home], ['exit']]);
  unmount();
});

test('keeps a sanitizer connected when the user continues, and sends it nothing on exit', () => {
  const heartbeat = jest.spyOn(sanitizers(), 'getDeviceInfo').mockImplementation(succeed);
  const store = new SanitizerStore();
  const { pressPopupButton, navigationCalls, unmount } = openStore(store);
  store.superOnShowManageTimeOutPop();
  pressPopupButton(strings('common.exitManageModeContinueButtonTitle'));
  expect(heartbeat).toHaveBeenCalledTimes(1);
  store.superOnShowManageTimeOutPop();
  pressPopupButton(strings('common.exitManageModeExitButtonTitle'));
  jest.advanceTimersByTime(1000);
  // The count stays at 1 from the first prompt, because leaving a sanitizer sends no command.
  expect([navigationCalls, heartbeat.mock.calls.length]).toEqual([[home], 1]);
  unmount();
});

test("doesn't navigate after the screen has closed", () => {
  const { store, navigationCalls, unmount } = open();
  store.exitManage();
  // Now both the 200 ms exit delay and the five-second countdown are pending, and closing the
  // screen must cancel both.
  store.superOnShowLockUpdateResultPop(0);
  unmount();
  jest.advanceTimersByTime(20_000);
  expect(navigationCalls).toEqual([]);
});

test('ignores the answer to another command, and shows an error if a command fails or is never answered', async () => {
  const { store, toast, unmount } = open();
  // Both answers arrive while the send function is still running, so this passes only if listening
  // starts before sending. The edit answer carries 1 and the delete answer 0, so a result of 0
  // shows which one was taken.
  const answer = store.deleteKey(() => {
    // The answer to another command arrives first. Both answers contain only a result code of two bytes: 0
    // means success.
    managedLock().handleMessage(ble.BLE_P_CMD_KEY_EDIT_RET, Uint8Array.of(1, 0));
    managedLock().handleMessage(ble.BLE_P_CMD_KEY_DELETE_RET, Uint8Array.of(0, 0));
    return succeed();
  });
  expect([await answer, toast()]).toEqual([0, undefined]);

  const unsent = store.deleteKey(async () => ({ failure: new BaseException(1, 'No link') }));
  expect([await unsent, toast()]).toEqual([undefined, 'No link']);

  const silent = store.deleteKey(succeed);
  // The async variant also lets promise callbacks run between timers, which the wait needs to get
  // from sending to its timeout.
  await jest.advanceTimersByTimeAsync(10_000);
  expect([await silent, toast()]).toEqual([undefined, strings('errorMessage.optError')]);
  unmount();
});

test('waits for a lock nearby even while offline, and ignores its answer if the user cancels', async () => {
  const { store, toast, unmount } = open();
  runInAction(() => {
    store.isNetwork = false;
  });
  const answer = store.deleteKey(succeed);
  // After this time, the user can cancel the loading indicator.
  await jest.advanceTimersByTimeAsync(3500);
  expect(overlayStack.topModal?.content).toHaveProperty(
    'props.loading.message',
    strings('common.hubLoadingTitle'),
  );
  // The back key cancels the wait. The answer that follows must neither change the result nor show
  // a toast.
  overlayStack.handleBackKey();
  managedLock().handleMessage(ble.BLE_P_CMD_KEY_DELETE_RET, Uint8Array.of(0, 0));
  expect([await answer, store.hasUserLeft, toast()]).toEqual([undefined, true, undefined]);
  unmount();
});

test('shows the idle countdown on any screen of management mode, but not on other screens', () => {
  // Two screens of management mode, one above the other.
  const below = open();
  const above = open();
  setFocused(below.store, false);
  // The covered store starts the countdown, yet the popup shows, because focus on either
  // management screen is enough.
  below.store.superOnShowManageTimeOutPop();
  expect(overlayStack.hasVisibleOverlay).toBe(true);
  // Another screen covers both.
  setFocused(above.store, false);
  expect(overlayStack.hasVisibleOverlay).toBe(false);
  above.unmount();
  below.unmount();
});
