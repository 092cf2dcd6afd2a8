import { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import { openStore } from '@orsel/testing/openStore';
import { ManagedLockStore } from './ManagedLockStore';
import { ManagedSanitizerStore } from './ManagedSanitizerStore';

class LockStore extends ManagedLockStore {
  readonly name = 'LockStore';
  deleteKey = (send: () => Operation<void>) => this.ask(send, ble.BLE_P_CMD_KEY_DELETE_RET);
}

class SanitizerStore extends ManagedSanitizerStore {
  readonly name = 'SanitizerStore';
}

const sent = async () => ({ data: undefined });

function open() {
  const store = new LockStore();
  const lock = BleMessageController.getInstance();
  const toLock: string[] = [];
  const note = (command: string) => () => {
    toLock.push(command);
    return sent();
  };
  jest.spyOn(lock, 'sendExitManage').mockImplementation(note('exit'));
  jest.spyOn(lock, 'sendHeartBeatData').mockImplementation(note('heartbeat'));
  return { store, toLock, ...openStore(store) };
}

const home = ['reset', ['mainPage']];
const idle = (count: number) => strings('common.exitManageModeContent', { count });

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('an idle management ends after ten seconds by the clock, unless the user goes on', () => {
  const { store, toLock, popup, press, steps, close } = open();
  store.superOnShowManageTimeOutPop();
  jest.advanceTimersByTime(9000);
  expect(popup()?.content).toBe(idle(1));
  store.superOnShowManageTimeOutPop();
  expect(popup()?.content).toBe(idle(10));
  press(strings('common.exitManageModeContinueButtonTitle'));
  jest.advanceTimersByTime(20_000);
  expect([popup(), steps, toLock]).toEqual([undefined, [], ['heartbeat']]);

  store.superOnShowManageTimeOutPop();
  // The phone slept.
  jest.setSystemTime(Date.now() + 12_000);
  jest.advanceTimersByTime(1000);
  expect([popup(), toLock]).toEqual([undefined, ['heartbeat', 'exit']]);
  jest.advanceTimersByTime(20_000);
  expect(steps).toEqual([home]);
  close();
});

test('new firmware ends the management after five seconds, or at once, but only once', () => {
  const { store, toLock, popup, press, steps, close } = open();
  const upgrade = strings('common.lockUpdatePopUpgradeTitle');
  const told = (count: number) =>
    strings('common.lockUpdatePopContentTitle', {
      updateType1: upgrade,
      updateType2: upgrade,
      count,
    });
  store.superOnShowLockUpdateResultPop(1);
  expect(popup()?.content).toBe(told(5));
  jest.advanceTimersByTime(4000);
  expect(popup()?.content).toBe(told(1));
  press(strings('common.lockUpdatePopConfirmButtonTitle'));
  jest.advanceTimersByTime(20_000);
  expect([popup(), steps, toLock]).toEqual([undefined, [home], ['exit']]);
  close();
});

test('a sanitizer hears a command when the user goes on, and nothing when it is left', () => {
  const toSanitizer = jest
    .spyOn(SanitizerLocalController.getInstance(), 'getDeviceInfo')
    .mockImplementation(sent);
  const store = new SanitizerStore();
  const { press, steps, close } = openStore(store);
  store.superOnShowManageTimeOutPop();
  press(strings('common.exitManageModeContinueButtonTitle'));
  expect(toSanitizer).toHaveBeenCalledTimes(1);
  store.superOnShowManageTimeOutPop();
  press(strings('common.exitManageModeExitButtonTitle'));
  jest.advanceTimersByTime(1000);
  expect([steps, toSanitizer.mock.calls.length]).toEqual([[home], 1]);
  close();
});

test('nothing leads to the main page once the screen has gone', () => {
  const { store, steps, close } = open();
  store.exitManage();
  store.superOnShowLockUpdateResultPop(0);
  close();
  jest.advanceTimersByTime(20_000);
  expect(steps).toEqual([]);
});

test('a command is answered by its own reply, or the user hears that it failed', async () => {
  const { store, toast, close } = open();
  const answered = store.deleteKey(sent);
  AppEventBus.emit('onReceiveF8DeviceMessage', { cmd: ble.BLE_P_CMD_KEY_EDIT_RET, data: 1 });
  AppEventBus.emit('onReceiveF8DeviceMessage', { cmd: ble.BLE_P_CMD_KEY_DELETE_RET, data: 0 });
  expect([await answered, toast()]).toEqual([0, undefined]);

  const unsent = store.deleteKey(async () => ({ failure: new BaseException(1, 'No link') }));
  expect([await unsent, toast()]).toEqual([undefined, 'No link']);

  const silent = store.deleteKey(sent);
  jest.advanceTimersByTime(10_000);
  expect([await silent, toast()]).toEqual([undefined, strings('errorMessage.optError')]);
  close();
});
