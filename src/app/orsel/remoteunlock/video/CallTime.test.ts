import { BasePageStore } from '@orsel/framework/BasePageStore';
import { freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { CallTimer } from './CallTimer';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
}

beforeEach(freezeTime);
afterEach(() => jest.useRealTimers());

function begin() {
  const store = new DoorPageStore();
  const onUp = jest.fn();
  const time = new CallTimer(store, onUp);
  const { close } = openStore(store);
  time.start();
  return { time, onUp, close };
}

test('three minutes are the end, also for a phone that has slept meanwhile', () => {
  const { time, onUp, close } = begin();
  jest.advanceTimersByTime(119_000);
  expect([time.seconds, time.secondsLeft]).toEqual([119, undefined]);
  jest.advanceTimersByTime(1000);
  expect(time.secondsLeft).toBe(60);
  jest.setSystemTime(Date.now() + 600_000);
  jest.advanceTimersByTime(5000);
  expect([time.seconds, onUp.mock.calls]).toEqual([180, [[true]]]);
  close();
});

test('they are also where no timer runs, once somebody looks at the clock', () => {
  const { time, onUp, close } = begin();
  jest.setSystemTime(Date.now() + 180_000);
  time.check();
  expect(onUp).not.toHaveBeenCalled();
  jest.setSystemTime(Date.now() + 2000);
  time.check();
  time.check();
  jest.advanceTimersByTime(5000);
  expect([time.seconds, onUp.mock.calls]).toEqual([180, [[true]]]);
  close();
});
