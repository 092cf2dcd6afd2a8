/*
 * Runs the store against a simulated cloud, with faults set on the LOGOUT request, to check when
 * the login screen is opened. The first test lets one sign-out fail and a second one succeed. The
 * second test lets another user sign in while the request is still under way. In both, the current
 * user is set before the store is created, and the steps wait for state, events or promises
 * instead of fixed times.
 */
import { readStoredUser, setUserInfo } from '@orsel/cloud/account/userRecord';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { faults } from '@simulator/cloud/Faults';
import { news } from '@simulator/cloud/news';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { CardMinePageStore } from './CardMinePageStore';

const simulated = simulatedWorld();

test('reports a new app version, and signs out only after the cloud has ended the session', async () => {
  const { world } = simulated;
  const details = { version: '9.0.0', ctime: 0, size: 1, url: '', desc: '', descV2: '' };
  news(world).upgrade = { ...details, type: 0, innerVersion: 900_000 };
  const user = world.signIn(world.account('13800000001', { key: 'here' }));
  setUserInfo(user);
  const store = new CardMinePageStore();
  const toLoginPage = jest.fn();
  // The mock resolves this promise, so awaiting it below lasts until the login screen has been
  // requested.
  const signedOut = new Promise<void>((resolve) => toLoginPage.mockImplementation(resolve));
  const { toast, pressPopupButton, unmount } = openStore(store, { toLoginPage });
  await when(() => store.hasNewVersion);

  const signOut = () => {
    store.logout();
    pressPopupButton(strings('common.confirmTxt'));
  };
  faults(world).set('LOGOUT', { status: 500, times: 1 });
  signOut();
  await when(() => toast() === strings('errorMessage.serverApiError'));
  expect(toLoginPage).not.toHaveBeenCalled();
  // The stored user still has the same session after the failure, so the user stays signed in and
  // can try again.
  expect(await readStoredUser(user.account)).toMatchObject({ sessionId: user.sessionId });
  // The failed request may still have ended the session, so the next request is rejected as expired.
  faults(world).set('LOGOUT', { delay: 50, code: errorCodes.ERROR_HTTP_AUTH_EXPIRE });
  signOut();
  // The request must be under way before the loading indicator is cancelled. The delay set above
  // keeps it open for that long.
  await world.events.next('call', ({ title }) => title === 'LOGOUT');
  // Cancelling the loading indicator doesn't cancel the sign-out.
  store.pendingTasks.cancelAll();
  await signedOut;
  expect(await readStoredUser(user.account)).toBeNull();
  unmount();
});

test("doesn't open the login screen if the next user has already signed in", async () => {
  const { world } = simulated;
  setUserInfo(world.signIn(world.account('13800000001', { key: 'here' })));
  const toLoginPage = jest.fn();
  const store = new CardMinePageStore();
  const { pressPopupButton, unmount } = openStore(store, { toLoginPage });
  faults(world).set('LOGOUT', { delay: 50 });
  // Kept instead of awaited, because the sign-out waits for the button that is pressed on the next
  // line.
  const signOut = store.logout();
  pressPopupButton(strings('common.confirmTxt'));
  await world.events.next('call', ({ title }) => title === 'LOGOUT');
  // Another request has failed because the session has ended.
  clearCache();
  // Happens while the delayed LOGOUT is still open, so by the time `signOut` settles, a different
  // account is the current one.
  setUserInfo(world.signIn(world.account('13800000002')));
  await signOut;
  expect(toLoginPage).not.toHaveBeenCalled();
  unmount();
});
