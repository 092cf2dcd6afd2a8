/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { clearCache } from '@orsel/foundation/session/clearCache';
import { setLanguage, strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { CardHomePage } from './CardHomePage';

const simulated = simulatedWorld();
beforeEach(async () => {
  setLanguage('en');
  const { world } = simulated;
  await setCurrentUser(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
});
afterEach(clearCache);

test('retries a failed device list, and offers to add a device when the list is empty', async () => {
  faults(simulated.world).set('GET_LOCK_CARD_LIST', { status: 500, times: 1 });
  const { press, waitForText, navigationCalls, unmount } = openScreen(CardHomePage, {});
  await press(strings('common.retryTxt'));
  // `press` would also match the plus button in the header, which has the same accessible name.
  fireEvent.click(await waitForText(strings('cardHomePage.addDevice')));
  expect(navigationCalls[0]?.slice(0, 2)).toEqual(['navigate', 'generalWebviewPage']);
  unmount();
});

test('shows an indicator while the user refreshes the list', async () => {
  const { waitForText, unmount } = openScreen(CardHomePage, {});
  const list = await waitForText(strings('cardHomePage.addDevice'));
  fireEvent.mouseDown(list, { clientY: 0 });
  fireEvent.mouseMove(list, { clientY: 200 });
  fireEvent.mouseUp(list);
  await screen.findByRole('progressbar');
  await waitFor(() => expect(screen.queryByRole('progressbar')).toBeNull());
  unmount();
});

test('shows the size of an app upgrade', async () => {
  await runAction(simulated.world, 'offerUpgrade', '{"kind":"optional"}');
  const { waitForText, unmount } = openScreen(CardHomePage, {});
  await waitForText(/^Installation package size: /);
  unmount();
});
