import { webPages } from '@orsel/foundation/constants/webPages';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { continueAs } from '@orsel/testing/continueAs';
import { openWebPage } from '@orsel/testing/openWebPage';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { until } from '@orsel/testing/until';
import { publications } from '@simulator/net/publications';
import { appInfo, catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { storeOfPage } from '../pageStores';

const simulated = simulatedWorld();
const { SELECT_ADD_DEVICE, ADD_DEVICE_RESULT } = webPages.WEB_VIEW_TYPE;

afterEach(clearCache);

test('the page gets the catalogue once for each request, and leads on from the entry that was chosen', async () => {
  const toAddDeviceGuidePage = jest.fn();
  const page = storeOfPage({ type: SELECT_ADD_DEVICE });
  const { say, ask, answers, close } = openWebPage(page, { toAddDeviceGuidePage });
  say(84);
  for (const requestId of [1, 2, 3]) {
    say(84, undefined, requestId);
  }
  await until(() => answers.length === 3);
  const answer = { cmd: 84, retCode: 0, data: catalogue };
  expect(answers).toEqual([1, 2, 3].map((requestId) => ({ requestId, ...answer })));

  const chosen = { ...catalogue[0], isChosen: true };
  for (const data of ['Smartlock', chosen]) {
    expect(await ask(53, data)).toEqual({ cmd: 53, retCode: 0, data: 'ok' });
  }
  expect(toAddDeviceGuidePage.mock.calls).toEqual([[chosen]]);
  close();
});

test('a lock that the page has bound opens, if the account has it', async () => {
  const { home, user } = robinAtHome(simulated.world);
  await continueAs(user);
  const toLockDetailPage = jest.fn();
  const page = storeOfPage({ type: ADD_DEVICE_RESULT });
  const { ask, close } = openWebPage(page, { toLockDetailPage });
  for (const id of ['another', 7, home.deviceId]) {
    expect(await ask(54, id)).toEqual({ cmd: 54, retCode: 0, data: 'ok' });
  }
  await until(() => toLockDetailPage.mock.calls.length > 0);
  expect(toLockDetailPage.mock.calls).toMatchObject([[{ deviceId: home.deviceId }]]);
  close();
});

test('without the catalogue the only way is back', async () => {
  publications(simulated.world).set(appInfo.totalDeviceProfileUrl, []);
  const { popup, press, steps, close } = openWebPage(storeOfPage({ type: SELECT_ADD_DEVICE }));
  await until(() => popup() !== undefined);
  expect(popup()?.content).toBe(strings('selectDevicePage.resourceLoadFailPopContent'));
  press(strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'));
  expect(steps).toEqual([['goBack']]);
  close();
});
