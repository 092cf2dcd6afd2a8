import { setUserInfo } from '@orsel/cloud/account/userRecord';
import { webPages } from '@orsel/foundation/constants/webPages';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { BASE_URL } from './bridge/platformPages';
import { SafetyCenterWebViewPageStore } from './SafetyCenterWebViewPageStore';

const simulated = simulatedWorld();

function openPage() {
  const store = new SafetyCenterWebViewPageStore({ type: webPages.WEB_VIEW_TYPE.SAFE_CENTER });
  const url = `${BASE_URL}/`;
  const postMessage = jest.fn<void, [string]>();
  store.webviewRef = { url, postMessage };
  const sendCommand = (cmd: number, data?: unknown) =>
    store.onMessage({ text: JSON.stringify({ cmd, data }), url });
  return {
    ...openStore(store),
    sendCommand,
    requestSessionPeriod: () =>
      new Promise((resolve) => {
        postMessage.mockImplementationOnce((text) => resolve(JSON.parse(text)));
        sendCommand(81);
      }),
  };
}

// Commands: 73 withdraws consent, 81 returns the session period, 82 sets it.

test('stores the session period from the page if it is a positive number', async () => {
  const { world } = simulated;
  const { sendCommand, requestSessionPeriod, unmount } = openPage();
  globalSettingDao.setLastAccount(world.account('13800000001').phoneNumber);
  const response = (data: number) => ({ cmd: 81, retCode: 0, data });
  for (const period of [0, -1, null, 'a day', '', {}]) {
    sendCommand(82, period);
    // 15 days, the default.
    expect(await requestSessionPeriod()).toEqual(response(1_296_000_000));
  }
  sendCommand(82, 60_000);
  expect(await requestSessionPeriod()).toEqual(response(60_000));
  sendCommand(82, '70000');
  expect(await requestSessionPeriod()).toEqual(response(70_000));
  unmount();
});

test('signs the user out and closes the app when they withdraw consent', async () => {
  const { world } = simulated;
  setUserInfo(world.signIn(world.account('13800000001', { key: 'here' })));
  globalSettingDao.setPrivacy(true);
  const { sendCommand, toast, unmount } = openPage();

  faults(world).set('LOGOUT', { status: 500, times: 1 });
  sendCommand(73);
  await when(() => toast() === strings('errorMessage.serverApiError'));
  expect(await globalSettingDao.getPrivacy()).toBe(false);
  // The app closes even if the user leaves the page at once.
  sendCommand(73);
  unmount();
  await world.events.next('app', ({ app }) => app === 'closed');
});
