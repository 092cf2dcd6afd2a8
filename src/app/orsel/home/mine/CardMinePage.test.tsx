/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { webPages } from '@orsel/foundation/constants/webPages';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { simulatedWorld } from '@simulator/testing';
import { CardMinePage } from './CardMinePage';

/**
 * Created once for the file. The test reads `app.world` inside its own body, not here, so that it
 * uses the world as it is when the test runs.
 */
const app = simulatedWorld();

test('opens the web pages for security and notifications, even if the user has no avatar', async () => {
  const { world } = app;
  const user = world.signIn(world.account('13800000001', { nickName: 'Robin' }));
  // The null replaces whatever avatar the simulated account has, so the profile header must render
  // without a picture before either row can be pressed.
  await setCurrentUser({ ...user, userAvatar: null });
  const { press, expectNavigation } = openScreen(CardMinePage, {});
  // Both rows open the same screen, so only the `type` tells whether each row leads to the right
  // page.
  const { SAFE_CENTER, NOTI_SET } = webPages.WEB_VIEW_TYPE;
  await press(strings('cardMinePage.securityCenterTxt'));
  await expectNavigation('navigate', 'generalWebviewPage', { type: SAFE_CENTER });
  await press(strings('cardMinePage.notificationSetting'));
  await expectNavigation('navigate', 'generalWebviewPage', { type: NOTI_SET });
});
