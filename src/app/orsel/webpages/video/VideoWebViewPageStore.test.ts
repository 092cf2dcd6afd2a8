import { webPages } from '@orsel/foundation/constants/webPages';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { simulatedWorld } from '@simulator/testing';
import { BASE_URL } from '../bridge/platformPages';
import { VideoWebViewPageStore } from './VideoWebViewPageStore';

const simulated = simulatedWorld();
const { WEB_VIEW_TYPE: pageType, H5_MESSAGE_CMD: cmd } = webPages;

test.each([
  ['opens a new page if somebody else has rung', true],
  ['keeps the page if nobody else has rung, even if the current visit is unknown', false],
])('on return to the app, %s', async (_, ringsAgain) => {
  const { world } = simulated;
  const { generalLock, user } = createLockOwner(world, 'W7');
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const ring = () => visits(world).ring(lockInfo.sn, 'photo');
  const visitorRequestCount = () =>
    world.events.all('call').filter(({ title }) => title === 'GET_REMOTE_UNLOCK_TASK').length;
  const waitForResponses = async (count: number) => {
    while (visitorRequestCount() < count) {
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
    await new Promise((resolve) => setTimeout(resolve, 300));
  };
  const refuseVisitor = jest.spyOn(generalLocks(), 'callCancelUnlockApi');
  ring();
  if (!ringsAgain) {
    // Without this response, the app doesn't know the ID of the current visit. It must not mistake this visit
    // for a new one.
    faults(world).set('GET_REMOTE_UNLOCK_TASK', { status: 500, times: 1 });
  }
  const page = { type: pageType.VIDEO_TALK_CHECK, lockInfo };
  const { screen, navigationCalls, unmount } = openStore(new VideoWebViewPageStore(page));
  // The app needs these parameters if it has to refuse the visitor later.
  const refusalParams = { cmd: cmd.H5_TO_MINI_APP_REMOTE_UNLOCK_CANCEL_PARAMS, data: { type: 0 } };
  screen.store.onMessage({ text: JSON.stringify(refusalParams), url: `${BASE_URL}/webapp/` });
  await waitForResponses(1);
  world.phone.appState = 'background';
  if (ringsAgain) {
    ring();
  }
  world.phone.appState = 'active';
  await waitForResponses(2);
  expect(navigationCalls).toEqual(ringsAgain ? [['replace', 'remoteVideoWebViewPage', page]] : []);
  unmount();
  // Closing the page refuses the visitor, unless the page of a new visitor has replaced it.
  expect(refuseVisitor).toHaveBeenCalledTimes(ringsAgain ? 0 : 1);
});
