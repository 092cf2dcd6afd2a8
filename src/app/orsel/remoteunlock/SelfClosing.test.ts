import { BasePageStore } from '@orsel/framework/BasePageStore';
import { freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { runInAction } from 'mobx';
import { AutoClose } from './AutoClose';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
}

beforeEach(freezeTime);
afterEach(() => jest.useRealTimers());

test('the last word can be read for its whole time by who comes back to the app', () => {
  const store = new DoorPageStore();
  const { steps, close } = openStore(store);
  const setActive = (isActive: boolean) =>
    runInAction(() => {
      store.appStateActive = isActive;
    });
  const closing = new AutoClose(store);
  setActive(false);
  closing.start(6);
  jest.advanceTimersByTime(60_000);
  setActive(true);
  jest.advanceTimersByTime(4000);
  expect(closing.timeLeft).toBe(2);
  expect(steps).toEqual([]);
  // What they have read is not news after hours.
  setActive(false);
  jest.advanceTimersByTime(60_000);
  setActive(true);
  expect(steps).toEqual([['goBack']]);
  close();
});
