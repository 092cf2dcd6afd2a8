import { LockRequests } from './LockRequests';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

const cmd = ble.BLE_P_CMD_USER_EDIT_RET;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('an answer that came in the pocket counts, and a link that is only late stays', async () => {
  const onSilence = jest.fn();
  const questions = new LockRequests(onSilence);
  const answer = questions.sendAndWait(async () => ({ data: 0 }), cmd);
  await jest.advanceTimersByTimeAsync(1000);
  // Timers stand still there, and go off before the answer is heard.
  jest.setSystemTime(Date.now() + 60_000);
  await jest.advanceTimersByTimeAsync(9000);
  questions.handleMessage({ cmd, data: 0 });
  expect(await answer).toEqual({ data: 0 });
  expect(onSilence).not.toHaveBeenCalled();
});

test('what still waits when the link ends does not go out over the next one, perhaps to another lock', async () => {
  const questions = new LockRequests(jest.fn());
  const send = jest.fn(async () => ({ data: undefined }));
  questions.sendAndWait(send, cmd);
  const second = questions.sendAndWait(send, cmd);
  await jest.advanceTimersByTimeAsync(0);
  questions.handleDisconnect();
  await jest.advanceTimersByTimeAsync(0);
  expect(send).toHaveBeenCalledTimes(1);
  expect(await second).toEqual({ failure: expect.anything() });
  questions.sendAndWait(send, cmd);
  await jest.advanceTimersByTimeAsync(0);
  expect(send).toHaveBeenCalledTimes(2);
});
