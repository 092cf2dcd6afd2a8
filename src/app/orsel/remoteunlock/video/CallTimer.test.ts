import { BasePageStore } from '@orsel/framework/BasePageStore';
import { freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { CallTimer } from './CallTimer';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
}

beforeEach(freezeTime);
afterEach(() => jest.useRealTimers());

function startTimer() {
  const store = new DoorPageStore();
  const onTimeUp = jest.fn();
  const timer = new CallTimer(store, onTimeUp);
  const { unmount } = openStore(store);
  timer.start();
  return { timer, onTimeUp, close: unmount };
}

test('ends the call after three minutes, even if the phone was suspended', () => {
  const { timer, onTimeUp, close } = startTimer();
  jest.advanceTimersByTime(119_000);
  expect([timer.seconds, timer.secondsLeft]).toEqual([119, undefined]);
  jest.advanceTimersByTime(1000);
  expect(timer.secondsLeft).toBe(60);
  jest.setSystemTime(Date.now() + 600_000);
  jest.advanceTimersByTime(5000);
  // `onTimeUp` was called once, with `isLate`.
  expect([timer.seconds, onTimeUp.mock.calls]).toEqual([180, [[true]]]);
  close();
});

test('ends the call while timers are suspended', () => {
  const { timer, onTimeUp, close } = startTimer();
  // At exactly 180 s, only the countdown ends the call.
  jest.setSystemTime(Date.now() + 180_000);
  timer.enforceLimit();
  expect(onTimeUp).not.toHaveBeenCalled();
  jest.setSystemTime(Date.now() + 2000);
  timer.enforceLimit();
  timer.enforceLimit();
  jest.advanceTimersByTime(5000);
  expect([timer.seconds, onTimeUp.mock.calls]).toEqual([180, [[true]]]);
  close();
});
