import { clearCache } from '@orsel/foundation/session/clearCache';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { BasePageStore } from '../BasePageStore';
import { isAppInactive, pauseToastsWhileInactive } from '../hud/toasts';
import { registerDoorScreen } from '../lock/doorScreens';
import { overlayStack } from '../overlay/overlayStack';

const simulated = simulatedWorld();

class AnyPageStore extends BasePageStore {
  readonly name = 'AnyPageStore';
}

test('news that come while the user reads how an order has ended wait for it', async () => {
  const { screen, popup, toast, close } = openStore(new AnyPageStore());
  screen.showHUDMessage('Saved', 100);
  screen.showAlert({ content: 'The battery is low' });
  expect([toast(), popup()]).toEqual(['Saved', undefined]);
  await waitUntil(() => popup()?.content === 'The battery is low');
  expect(toast()).toBeUndefined();
  clearCache();
  close();
});

test('no alarm takes the place of another or covers a visitor, and none is told to the next user', async () => {
  const { screen, popup, press, close } = openStore(new AnyPageStore());
  const seen = () => (overlayStack.hasVisibleOverlay ? popup()?.content : undefined);
  const tell = (...alarms: string[]) => {
    for (const content of alarms) {
      screen.showAlert({ content, confirmBtnTxt: 'OK' });
    }
  };
  tell('Somebody pries', 'The battery is low');
  expect(seen()).toBe('Somebody pries');

  const visitor = openStore(new AnyPageStore());
  registerDoorScreen(visitor.screen.store, '21');
  tell('Somebody pries', 'The door is open');
  expect(seen()).toBeUndefined();
  visitor.close();

  expect(seen()).toBe('Somebody pries');
  press('OK');
  await waitUntil(() => seen() === 'The battery is low');
  // Their screen may have gone.
  close();
  press('OK');
  await waitUntil(() => seen() === 'The door is open');
  tell('The door is locked');
  clearCache();
  await new Promise(setImmediate);
  expect(seen()).toBeUndefined();
});

test('what has come while nobody looked says when, and the same again says when it came last', async () => {
  const { phone } = simulated.world;
  const end = pauseToastsWhileInactive();
  const { screen, popup, press, close } = openStore(new AnyPageStore());
  const tell = (content: string) => screen.showAlert({ content, confirmBtnTxt: 'OK' });
  phone.appState = 'background';
  await waitUntil(() => isAppInactive());
  const clock = jest.spyOn(Date, 'now').mockReturnValue(new Date(2027, 0, 1, 8, 0).getTime());
  tell('The door is open');
  clock.mockReturnValue(new Date(2027, 0, 1, 18, 30).getTime());
  tell('The door is open');
  clock.mockRestore();
  expect(popup()).toBeUndefined();
  phone.appState = 'active';
  await waitUntil(() => popup()?.subTitle === '2027-01-01 18:30');
  tell('The door is open');
  await waitUntil(() => popup()?.content === 'The door is open' && !popup()?.subTitle);
  tell('The battery is low');
  press('OK');
  await waitUntil(() => popup()?.content === 'The battery is low');
  expect(popup()?.subTitle).toBeUndefined();
  clearCache();
  close();
  end();
});
