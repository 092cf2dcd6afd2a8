/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { sampleMessages } from '@simulator/sample/messages';
import { simulatedWorld } from '@simulator/testing';
import { isRead } from '../../store/isRead';
import { MyMessageListPage } from './MyMessageListPage';

const simulated = simulatedWorld();

test('marks all messages as read when the list opens, in the app and in the cloud', async () => {
  const { world } = simulated;
  const account = world.account('13800000001');
  account.messages = sampleMessages(Date.now());
  await setCurrentUser(world.signIn(account));
  const config = Config.getInstance();
  // Starts with the badge set, so that the `false` at the end must come from the screen.
  config.setHasNewMsg(true);
  const onChange = jest.fn();
  const stop = AppEventBus.addListener(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, onChange);

  const { waitForText, unmount } = openScreen(MyMessageListPage, {});
  // The refresh that delivers these texts also sends the request awaited below.
  for (const { data } of account.messages) {
    await waitForText(data);
  }
  // The request carries only the newest message's time, yet all messages must be read afterwards.
  await world.events.next('call', ({ title }) => title === 'SET_MY_MESSAGE_READ');
  expect(account.messages.every(isRead)).toBe(true);
  // Unmounting is what clears the flag in `Config`, so the flag is checked after it.
  unmount();
  expect([config.getHasNewMsg(), onChange.mock.lastCall]).toEqual([false, [false]]);
  // The event bus is shared by the app and outlives the screen, so the listener is removed by
  // hand.
  stop();
});
