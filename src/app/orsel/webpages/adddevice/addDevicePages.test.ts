import { EventType } from '@orsel/foundation/constants/EventType';
import { webPages } from '@orsel/foundation/constants/webPages';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openWebPage } from '@orsel/testing/openWebPage';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { appInfo, catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { createPageStore } from '../pageStores';

const simulated = simulatedWorld();
const { SELECT_ADD_DEVICE, ADD_DEVICE_RESULT } = webPages.WEB_VIEW_TYPE;

afterEach(() => {
  jest.useRealTimers();
  clearCache();
});

// Commands: 84 requests the catalogue, 53 opens the guide for a device, 54 reports a bound lock.

test('sends the catalogue once per request, and opens the guide for the chosen device', async () => {
  const toAddDeviceGuidePage = jest.fn();
  const page = createPageStore({ type: SELECT_ADD_DEVICE });
  const { sendCommand, requestAnswer, answers, unmount } = openWebPage(page, {
    toAddDeviceGuidePage,
  });
  // The app doesn't answer requests without an ID.
  sendCommand(84);
  for (const requestId of [1, 2, 3]) {
    sendCommand(84, undefined, requestId);
  }
  await waitUntil(() => answers.length === 3);
  const answer = { cmd: 84, retCode: 0, data: catalogue };
  expect(answers).toEqual([1, 2, 3].map((requestId) => ({ requestId, ...answer })));

  const chosen = { ...catalogue[0], isChosen: true };
  for (const data of ['Smartlock', chosen]) {
    expect(await requestAnswer(53, data)).toEqual({ cmd: 53, retCode: 0, data: 'ok' });
  }
  expect(toAddDeviceGuidePage.mock.calls).toEqual([[chosen]]);
  unmount();
});

test('opens the screen of a bound lock when the account lists it, and refreshes the home screen if the user leaves earlier', async () => {
  const { world } = simulated;
  const { generalLock, user } = createLockOwner(world);
  await setCurrentUser(user);
  const onRefreshHome = jest.fn();
  const stop = AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, onRefreshHome);
  freezeTime();
  const toLockDetailPage = jest.fn();
  const open = () =>
    openWebPage(createPageStore({ type: ADD_DEVICE_RESULT }), { toLockDetailPage });
  const page = open();
  faults(world).set('GET_LOCK_CARD_LIST', { status: 500, times: 3 });
  for (const id of ['another', 7, generalLock.deviceId]) {
    expect(await page.requestAnswer(54, id)).toEqual({ cmd: 54, retCode: 0, data: 'ok' });
  }
  await fastForward(waitUntil(() => toLockDetailPage.mock.calls.length > 0));
  expect(toLockDetailPage.mock.calls).toMatchObject([[{ deviceId: generalLock.deviceId }]]);
  page.unmount();
  expect(onRefreshHome).not.toHaveBeenCalled();

  const closedPage = open();
  await closedPage.requestAnswer(54, 'not there yet');
  closedPage.unmount();
  expect(onRefreshHome).toHaveBeenCalledTimes(1);
  stop();
});

test('closes the page if there is no catalogue', async () => {
  publishedDocuments(simulated.world).set(appInfo.totalDeviceProfileUrl, []);
  const { popup, pressPopupButton, navigationCalls, unmount } = openWebPage(
    createPageStore({ type: SELECT_ADD_DEVICE }),
  );
  await waitUntil(() => popup() !== undefined);
  expect(popup()?.content).toBe(strings('selectDevicePage.resourceLoadFailPopContent'));
  pressPopupButton(strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'));
  expect(navigationCalls).toEqual([['goBack']]);
  unmount();
});
