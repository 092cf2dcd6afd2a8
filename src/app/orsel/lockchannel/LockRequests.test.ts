import { LockRequests } from './LockRequests';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

const cmd = ble.BLE_P_CMD_USER_EDIT_RET;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('accepts an answer that arrives while the app is suspended, and keeps the connection', async () => {
  const onSilence = jest.fn();
  const requests = new LockRequests(onSilence);
  const answer = requests.sendAndWait(async () => ({ data: 0 }), cmd);
  await jest.advanceTimersByTimeAsync(1000);
  // When the app resumes, the overdue timeout fires before the answer is delivered.
  jest.setSystemTime(Date.now() + 60_000);
  await jest.advanceTimersByTimeAsync(9000);
  requests.handleMessage({ cmd, data: 0 });
  expect(await answer).toEqual({ data: 0 });
  expect(onSilence).not.toHaveBeenCalled();
});

test('drops queued requests on disconnect, because the next connection may be to another lock', async () => {
  const requests = new LockRequests(jest.fn());
  const send = jest.fn(async () => ({ data: undefined }));
  requests.sendAndWait(send, cmd);
  const second = requests.sendAndWait(send, cmd);
  await jest.advanceTimersByTimeAsync(0);
  requests.handleDisconnect();
  await jest.advanceTimersByTimeAsync(0);
  expect(send).toHaveBeenCalledTimes(1);
  expect(await second).toEqual({ failure: expect.anything() });
  requests.sendAndWait(send, cmd);
  await jest.advanceTimersByTimeAsync(0);
  expect(send).toHaveBeenCalledTimes(2);
});
