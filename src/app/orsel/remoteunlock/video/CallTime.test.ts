import { BasePageStore } from '@orsel/framework/BasePageStore';
import { openStore } from '@orsel/testing/openStore';
import { CallTime } from './CallTime';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
}

beforeEach(() => jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] }));
afterEach(() => jest.useRealTimers());

test('three minutes are the end, also for a phone that has slept meanwhile', () => {
  const store = new DoorPageStore();
  const { close } = openStore(store);
  const onUp = jest.fn();
  const time = new CallTime(store, onUp);
  time.start();
  jest.advanceTimersByTime(119_000);
  expect([time.seconds, time.secondsLeft]).toEqual([119, undefined]);
  jest.advanceTimersByTime(1000);
  expect(time.secondsLeft).toBe(60);
  jest.setSystemTime(Date.now() + 600_000);
  jest.advanceTimersByTime(5000);
  expect([time.seconds, onUp.mock.calls]).toEqual([180, [[true]]]);
  close();
});
