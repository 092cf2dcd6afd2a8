import { strings } from '@orsel/i18n/strings';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { BleService } from '@orsel/sanitizer/logic/BleService';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import { sanitizerManagement } from '@orsel/sanitizer/logic/SanitizerManagement';
import { openStore } from '@orsel/testing/openStore';
import { BasePageStore } from '../BasePageStore';
import { ManagedDevice } from '../manage/ManagedDevice';

class ManagePageStore extends BasePageStore {
  readonly name = 'ManagePageStore';
}

function open() {
  const store = new ManagePageStore();
  const lock = BleMessageController.getInstance();
  const toLock = jest.fn();
  jest.spyOn(lock, 'sendExitManage').mockImplementation(async () => toLock('exit'));
  jest.spyOn(lock, 'sendHeartBeatData').mockImplementation(async () => toLock('heartbeat'));
  return { store, toLock, ...openStore(store) };
}

const home = ['reset', ['mainPage']];
const idle = (count: number) => strings('common.exitManageModeContent', { count });

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
});

test('an idle management ends after ten seconds by the clock, unless the user goes on', () => {
  const { store, toLock, popup, press, steps, close } = open();
  store.superOnShowManageTimeOutPop();
  jest.advanceTimersByTime(9000);
  expect(popup()?.content).toBe(idle(1));
  store.superOnShowManageTimeOutPop();
  expect(popup()?.content).toBe(idle(10));
  press(strings('common.exitManageModeContinueButtonTitle'));
  jest.advanceTimersByTime(20_000);
  expect([popup(), steps, toLock.mock.calls]).toEqual([undefined, [], [['heartbeat']]]);

  store.superOnShowManageTimeOutPop();
  // The phone slept.
  jest.setSystemTime(Date.now() + 12_000);
  jest.advanceTimersByTime(1000);
  expect([popup(), toLock.mock.lastCall]).toEqual([undefined, ['exit']]);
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
  expect([popup(), steps, toLock.mock.calls]).toEqual([undefined, [home], [['exit']]]);
  close();
});

test('a sanitizer is left without a word to a lock', () => {
  const { store, toLock, press, steps, close } = open();
  store.superOnShowManageTimeOutPop(ManagedDevice.SANITIZER);
  press(strings('common.exitManageModeExitButtonTitle'));
  expect([steps, toLock.mock.calls]).toEqual([[home], []]);
  close();
});

test('a sanitizer gets a command when the user goes on, and the time without one begins anew', async () => {
  const sanitizers = SanitizerLocalController.getInstance();
  const watch = jest.spyOn(sanitizers, 'checkManageTimeout');
  const send = jest.spyOn(BleService.prototype, 'sendData').mockResolvedValue();
  sanitizerManagement.onReceiveSanitizerData({
    cmd: BleConstant.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK,
    data: { retCode: 0 },
    msgType: BleConstant.MSG_TYPE.BLE,
  });
  const { store, toLock, popup, press, close } = open();
  store.superOnShowManageTimeOutPop(ManagedDevice.SANITIZER);
  press(strings('common.exitManageModeContinueButtonTitle'));
  await jest.advanceTimersByTimeAsync(0);
  expect([popup(), toLock.mock.calls]).toEqual([undefined, []]);
  expect([send, watch].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  close();
  sanitizers.clearCache();
});

test('nothing leads to the main page once the screen has gone', () => {
  const { store, screen, steps, close } = open();
  screen.exitManage();
  store.superOnShowLockUpdateResultPop(0);
  close();
  jest.advanceTimersByTime(20_000);
  expect(steps).toEqual([]);
});
