/*
 * Checks that opening the message list counts as reading it. The account starts with unread sample
 * notices and the flag for new messages set. Opening the store must load the rows, mark the
 * messages as read in the simulated cloud, clear the flag and announce the change.
 */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { openStore } from '@orsel/testing/openStore';
import { notices } from '@simulator/sample/notices';
import { simulatedWorld } from '@simulator/testing';
import { isRead } from './isRead';
import { MyMessageListPageStore } from './MyMessageListPageStore';

const simulated = simulatedWorld();
afterEach(clearCache);

test('who opens the messages has read them, here and at the cloud', async () => {
  const { world } = simulated;
  const account = world.account('13800000001', { key: 'here' });
  account.messages = notices(Date.now());
  const config = Config.getInstance();
  config.setUserInfo(world.signIn(account));
  config.setHasNewMsg(true);
  const told = jest.fn();
  // Added after the flag was set above, so that only what the store announces is recorded.
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, told);

  const store = new MyMessageListPageStore();
  const { close } = openStore(store);
  // Marking as read is a separate call to the cloud, so the test waits for it before looking at
  // the account.
  await world.events.next('call', ({ title }) => title === 'SET_MY_MESSAGE_READ');
  expect(store.messages.rows).toHaveLength(3);
  expect(account.messages.every(isRead)).toBe(true);
  close();
  // The listener was called exactly once, with false.
  expect([config.getHasNewMsg(), told.mock.calls]).toEqual([false, [[false]]]);
  // Needs the same function that was added, or the listener would stay on the bus.
  AppEventBus.removeListener(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, told);
});
