/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { clearCache } from '@orsel/foundation/session/clearCache';
import { setLanguage, strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent } from '@testing-library/react';
import { CardHomePage } from './CardHomePage';

const simulated = simulatedWorld();
beforeEach(() => setLanguage('en'));
afterEach(clearCache);

test('retries a failed device list, and offers to add a device when the list is empty', async () => {
  const { world } = simulated;
  await setCurrentUser(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
  faults(world).set('GET_LOCK_CARD_LIST', { status: 500, times: 1 });
  const { press, waitForText, navigationCalls, unmount } = openScreen(CardHomePage, {});
  await press(strings('common.retryTxt'));
  // `press` would also match the plus button in the header, which has the same accessible name.
  fireEvent.click(await waitForText(strings('cardHomePage.addDevice')));
  expect(navigationCalls[0]?.slice(0, 2)).toEqual(['navigate', 'generalWebviewPage']);
  unmount();
});
