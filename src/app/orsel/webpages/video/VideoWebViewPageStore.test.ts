import { webPages } from '@orsel/foundation/constants/webPages';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openStore } from '@orsel/testing/openStore';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { simulatedWorld } from '@simulator/testing';
import { BASE_URL } from '../bridge/platformPages';
import { VideoWebViewPageStore } from './VideoWebViewPageStore';

const simulated = simulatedWorld();
const { WEB_VIEW_TYPE: kind, H5_MESSAGE_CMD: cmd } = webPages;

test.each([
  ['makes room for who has rung since', true],
  ['stays with its visitor, though the app could not find out at first who it is', false],
])('back from the pocket, the page %s', async (_, ringsAgain) => {
  const { world } = simulated;
  const { generalLock, user } = createLockOwner(world, 'W7');
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const ring = () => visits(world).ring(lockInfo.sn, 'photo');
  const asked = () =>
    world.events.all('call').filter(({ title }) => title === 'GET_REMOTE_UNLOCK_TASK').length;
  const answered = async (count: number) => {
    while (asked() < count) {
      await new Promise((pass) => setTimeout(pass, 50));
    }
    await new Promise((pass) => setTimeout(pass, 300));
  };
  const refuse = jest.spyOn(generalLocks(), 'callCancelUnlockApi');
  ring();
  if (!ringsAgain) {
    faults(world).set('GET_REMOTE_UNLOCK_TASK', { status: 500, times: 1 });
  }
  const page = { type: kind.VIDEO_TALK_CHECK, lockInfo };
  const { screen, steps, close } = openStore(new VideoWebViewPageStore(page));
  const refusal = { cmd: cmd.H5_TO_MINI_APP_REMOTE_UNLOCK_CANCEL_PARAMS, data: { type: 0 } };
  screen.store.onMessage({ text: JSON.stringify(refusal), url: `${BASE_URL}/webapp/` });
  await answered(1);
  world.phone.appState = 'background';
  if (ringsAgain) {
    ring();
  }
  world.phone.appState = 'active';
  await answered(2);
  expect(steps).toEqual(ringsAgain ? [['replace', 'remoteVideoWebViewPage', page]] : []);
  close();
  // Who leaves a visitor's page refuses them.
  expect(refuse).toHaveBeenCalledTimes(ringsAgain ? 0 : 1);
});
