import { LockQuestions } from './LockQuestions';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

const cmd = ble.BLE_P_CMD_USER_EDIT_RET;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('an answer that came in the pocket counts, and a link that is only late stays', async () => {
  const onSilence = jest.fn();
  const questions = new LockQuestions(onSilence);
  const answer = questions.ask(async () => ({ data: 0 }), cmd);
  await jest.advanceTimersByTimeAsync(1000);
  // Timers stand still there, and go off before the answer is heard.
  jest.setSystemTime(Date.now() + 60_000);
  await jest.advanceTimersByTimeAsync(9000);
  questions.hear({ cmd, data: 0 });
  expect(await answer).toEqual({ data: 0 });
  expect(onSilence).not.toHaveBeenCalled();
});
