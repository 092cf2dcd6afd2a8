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

test('waits for a visible toast to disappear before showing an alert', async () => {
  const { screen, popup, toast, unmount } = openStore(new AnyPageStore());
  screen.showHUDMessage('Saved', 100);
  screen.showAlert({ content: 'The battery is low' });
  expect([toast(), popup()]).toEqual(['Saved', undefined]);
  await waitUntil(() => popup()?.content === 'The battery is low');
  expect(toast()).toBeUndefined();
  // Signs out, which removes the alert.
  clearCache();
  unmount();
});

test('shows alerts one at a time, never while a visitor is on the screen, and drops them on sign-out', async () => {
  const { screen, popup, pressPopupButton, unmount } = openStore(new AnyPageStore());
  const visibleText = () => (overlayStack.hasVisibleOverlay ? popup()?.content : undefined);
  const showAlerts = (...texts: string[]) => {
    for (const content of texts) {
      screen.showAlert({ content, confirmBtnTxt: 'OK' });
    }
  };
  showAlerts('Somebody pries', 'The battery is low');
  expect(visibleText()).toBe('Somebody pries');

  const visitorPage = openStore(new AnyPageStore());
  registerDoorScreen(visitorPage.screen.store, '21');
  // The first alert is still open, so the repeated one is merged with it.
  showAlerts('Somebody pries', 'The door is open');
  expect(visibleText()).toBeUndefined();
  visitorPage.unmount();

  expect(visibleText()).toBe('Somebody pries');
  pressPopupButton('OK');
  await waitUntil(() => visibleText() === 'The battery is low');
  // The alerts remain when the screen that showed them closes.
  unmount();
  pressPopupButton('OK');
  await waitUntil(() => visibleText() === 'The door is open');
  showAlerts('The door is locked');
  clearCache();
  await new Promise(setImmediate);
  expect(visibleText()).toBeUndefined();
});

test('adds the time to alerts that arrived in the background, and updates the time of a repeated alert', async () => {
  const { phone } = simulated.world;
  // Without this, `isAppInactive` always returns false.
  const stopPausing = pauseToastsWhileInactive();
  const { screen, popup, pressPopupButton, unmount } = openStore(new AnyPageStore());
  const showAlert = (content: string) => screen.showAlert({ content, confirmBtnTxt: 'OK' });
  phone.appState = 'background';
  await waitUntil(() => isAppInactive());
  const clock = jest.spyOn(Date, 'now').mockReturnValue(new Date(2027, 0, 1, 8, 0).getTime());
  showAlert('The door is open');
  clock.mockReturnValue(new Date(2027, 0, 1, 18, 30).getTime());
  showAlert('The door is open');
  clock.mockRestore();
  expect(popup()).toBeUndefined();
  phone.appState = 'active';
  await waitUntil(() => popup()?.subTitle === '2027-01-01 18:30');
  showAlert('The door is open');
  await waitUntil(() => popup()?.content === 'The door is open' && !popup()?.subTitle);
  showAlert('The battery is low');
  pressPopupButton('OK');
  await waitUntil(() => popup()?.content === 'The battery is low');
  expect(popup()?.subTitle).toBeUndefined();
  clearCache();
  unmount();
  stopPausing();
});
