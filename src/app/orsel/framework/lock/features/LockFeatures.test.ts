import { type CardController, cards } from '@orsel/devices/CardController';
import { webPages } from '@orsel/foundation/constants/webPages';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { setLanguage, strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { lockRegistry } from '@simulator/devices/lock/LockRegistry';
import { flagBits } from '@simulator/devices/lock/usersAndKeys';
import { simulatedWorld } from '@simulator/testing';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { runInAction } from 'mobx';
import { BasePageStore } from '../../BasePageStore';
import { confirmMonitoring } from './confirmMonitoring';
import { LockFeatures } from './LockFeatures';

class Fixture extends BasePageStore {
  readonly name = 'Fixture';
  readonly features = new LockFeatures(this);
}

const simulated = simulatedWorld();
const { WEB_VIEW_TYPE } = webPages;
let sampleCards: Awaited<ReturnType<CardController['_getDeviceList']>>['devices'];

beforeEach(async () => {
  setLanguage('en');
  const { world } = simulated;
  seedSampleWorld(world);
  await setCurrentUser(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
  sampleCards = (await cards()._getDeviceList()).devices;
});

afterEach(clearCache);

function lock(name: string) {
  const card = sampleCards.find((one) => one.name === name);
  if (!card) {
    throw new Error(`There is no "${name}"`);
  }
  return card;
}

/**
 * Opens a feature. Returns the name of the opened route and its `type` parameter, or the message that the app
 * shows.
 */
async function openFeature(name: string, code: string) {
  const { screen, navigationCalls, popup, unmount } = openStore(new Fixture());
  const toast = jest.spyOn(screen, 'showHUDMessage').mockReturnValue();
  screen.store.features.open(lock(name), code);
  await waitUntil(() => navigationCalls.length > 0 || !!popup() || toast.mock.calls.length > 0);
  const [[, route, params = {}] = []] = navigationCalls as [string, string, { type?: number }][];
  const result = route
    ? [route, ...(params.type === undefined ? [] : [params.type])]
    : (toast.mock.lastCall?.[0] ?? popup()?.content ?? popup()?.headerTitle);
  unmount();
  return result;
}

test.each([
  ['Front door', 'Otp', ['createTempPwdGuide']],
  ['Villa', 'Otp', ['generalWebviewPage', WEB_VIEW_TYPE.TEMP_PASSWORD]],
  ['Studio', 'UserManage', ['userListPage']],
  ['Villa', 'UserManage', ['generalWebviewPage', WEB_VIEW_TYPE.USER_LIST]],
  ['Front door', 'CustomTheme', ['customThemeInfoPage']],
  ['Villa', 'AIButler', ['generalWebviewPage', WEB_VIEW_TYPE.AI_BUTLER]],
  // 3: `UserSelectionPurpose.PHONE`.
  ['Front door', 'ShareUser', ['selectSetLockUserPage', 3]],
  ['Holiday home', 'ShareUser', 'Feature not supported yet'],
  // Not a feature, although every object has a property of this name.
  ['Front door', 'toString', 'Feature not supported yet'],
])('on "%s", the feature %s opens or shows %j', async (name, code, expected) => {
  expect(await openFeature(name, code)).toEqual(expected);
});

test.each([
  ['Villa', 'Otp'],
  ['Villa', 'AIButler'],
  ['Front door', 'CustomTheme'],
  ['Front door', 'SystemSetting'],
])(
  "on %s, the feature %s shows an error if the user's role can't be loaded",
  async (name, code) => {
    faults(simulated.world).set('all', { status: 500 });
    expect(await openFeature(name, code)).toBe(strings('common.getDataFailPopContent'));
  },
);

test.each([
  ['ShareUser', 'cardHomePage.shareDeviceWarningTip'],
  ['AIButler', 'lockDetailPage.aiButlerNotAdminTip'],
] as const)(
  'allows %s only for the administrator, and explains this to other users',
  async (code, message) => {
    // W7 is the model of "Villa".
    for (const user of lockRegistry(simulated.world).findByModel('W7')?.users ?? []) {
      user.flags &= ~flagBits.admin;
    }
    expect(await openFeature('Villa', code)).toBe(strings(message));
  },
);

test.each(['Otp', 'RemoteVideo'])(
  'returns to the home screen if the user has lost access to the lock (%s)',
  async (code) => {
    const { world } = simulated;
    world.account('13800000001', { nickName: 'Robin' }).removeDevice(lock('Villa').sn);
    const { screen, navigationCalls, popup, unmount } = openStore(new Fixture());
    const toast = jest.spyOn(screen, 'showHUDMessage').mockReturnValue();
    await screen.store.features.open(lock('Villa'), code);
    expect(toast.mock.calls).toEqual([[strings('customThemeInfoPage.themeDeviceNotExistTitle')]]);
    expect([navigationCalls, popup()]).toEqual([[['reset', ['mainPage']]], undefined]);
    unmount();
  },
);

test('opens a feature with the cached user, and reloads the user in the background', async () => {
  const { world } = simulated;
  const countRequests = () =>
    world.events.all('call').filter(({ title }) => title === 'GET_USER_LIST').length;
  await openFeature('Villa', 'Otp');
  expect(countRequests()).toBe(1);
  faults(world).set('all', { status: 500 });
  expect(await openFeature('Villa', 'Otp')).toEqual([
    'generalWebviewPage',
    WEB_VIEW_TYPE.TEMP_PASSWORD,
  ]);
  await waitUntil(() => countRequests() === 2);
});

test("loads the lock's status only once when sharing a lock", async () => {
  const { events } = simulated.world;
  const before = events.all('call').length;
  await openFeature('Villa', 'ShareUser');
  const requests = events.all('call').map(({ title }) => title);
  expect(
    requests.slice(before).filter((title) => title === 'GENERAL_LOCK_GET_LOCK_STATUS'),
  ).toHaveLength(1);
});

test('without the microphone permission, explains what is missing, and opens only calls from visitors', async () => {
  const { world } = simulated;
  world.phone.refusedPermissions.add('android.permission.RECORD_AUDIO');
  const { screen, navigationCalls, popup, pressPopupButton, unmount } = openStore(new Fixture());
  const { features } = screen.store;
  const routes = () => navigationCalls.map(([, route]) => route);
  const message = strings('common.remoteUnlockMicAuthPopContent');
  const refuse = async () => {
    await waitUntil(() => popup()?.content === message);
    pressPopupButton(strings('common.cancelTxt'));
  };
  await Promise.all([features.open(lock('Villa'), 'RemoteVideo'), refuse()]);
  expect(routes()).toEqual([]);
  await Promise.all([features.answerVisitor(lock('Villa')), refuse()]);
  expect(routes()).toEqual(['remoteVideoWebViewPage']);

  // While another screen covers this one, the explanation would be invisible, so the call opens immediately.
  runInAction(() => {
    screen.store.isFocused = false;
  });
  await features.answerVisitor(lock('Villa'));
  expect(routes()).toHaveLength(2);
  unmount();
});

test('opens nothing after the user has left the screen', async () => {
  const { screen, navigationCalls, popup, unmount } = openStore(new Fixture());
  const pending = ['UserManage', 'Otp', 'RemoteVideo'].map((code) =>
    screen.store.features.open(lock('Villa'), code),
  );
  runInAction(() => {
    screen.store.isFocused = false;
  });
  await Promise.all(pending);
  expect([navigationCalls, popup()]).toEqual([[], undefined]);
  unmount();
});

test('opens the screen of a waiting visitor, otherwise the camera if the lock can be reached', async () => {
  const { world } = simulated;
  expect(await openFeature('Front door', 'RemoteVideo')).toBe('视频监控');
  // The battery of this lock is too low.
  expect(await openFeature('Apartment', 'RemoteVideo')).toBe('门锁电量过低，请及时充电');
  expect(await openFeature('Villa', 'RemoteVideo')).toBe(
    strings('common.keepAliveNotOnlinePopContentV2'),
  );
  // Wakes "Villa" up.
  lockRegistry(world).current = lockRegistry(world).findByModel('W7');
  await runAction(world, 'setLockState', '{"state":"awake"}');
  const { VIDEO_MONITOR, VIDEO_TALK_CHECK } = WEB_VIEW_TYPE;
  expect(await openFeature('Villa', 'RemoteVideo')).toEqual([
    'remoteVideoWebViewPage',
    VIDEO_MONITOR,
  ]);
  // Simulates another phone, which doesn't know the ID of the current viewing session.
  currentUserSettings().setLookOutsideTaskId('');
  expect(await openFeature('Villa', 'RemoteVideo')).toBe(
    strings('lockDetailPage.deviceOtherUserMonitoringTitle'),
  );

  visits(world).ring(lock('Front door').sn);
  visits(world).ring(lock('Villa').sn);
  expect(await openFeature('Front door', 'RemoteVideo')).toEqual(['remoteUnlock']);
  expect(await openFeature('Villa', 'RemoteVideo')).toEqual([
    'remoteVideoWebViewPage',
    VIDEO_TALK_CHECK,
  ]);
});

test('watches a door with the microphone and speaker off by default', async () => {
  const { screen, navigationCalls, pressPopupButton, unmount } = openStore(new Fixture());
  const prompt = confirmMonitoring(screen, lock('Front door'));
  pressPopupButton('监控');
  await prompt;
  expect(navigationCalls[0]).toMatchObject(['navigate', 'remoteOpt', { closeMicAndSpeaker: true }]);
  unmount();
});
