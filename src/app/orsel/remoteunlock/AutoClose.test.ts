/*
 * Checks that the countdown of `AutoClose` waits while the app is in the background, but keeps
 * running once the user has returned and seen the message. Fake timers replace the real clock, so
 * minutes pass at once.
 */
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

test('starts the countdown on return to the app, and never restarts it', () => {
  const store = new DoorPageStore();
  const { navigationCalls, unmount } = openStore(store);
  const setActive = (isActive: boolean) =>
    runInAction(() => {
      store.appStateActive = isActive;
    });
  const autoClose = new AutoClose(store);
  setActive(false);
  autoClose.start(6);
  jest.advanceTimersByTime(60_000);
  setActive(true);
  jest.advanceTimersByTime(4000);
  // The 60 seconds before the return don't count: 6 - 4 = 2.
  expect(autoClose.timeLeft).toBe(2);
  expect(navigationCalls).toEqual([]);
  // The user has already seen the message, so the time in the background counts.
  setActive(false);
  jest.advanceTimersByTime(60_000);
  setActive(true);
  // The remaining 2 seconds ran out in the background, and the page closes exactly once.
  expect(navigationCalls).toEqual([['goBack']]);
  unmount();
});
