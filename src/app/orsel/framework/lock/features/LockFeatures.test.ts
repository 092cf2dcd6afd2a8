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
import { flags } from '@simulator/devices/lock/usersAndKeys';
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

/** What a press on a feature comes to: a screen with what tells it from others, or words. */
async function pressed(name: string, code: string) {
  const { screen, steps, popup, close } = openStore(new Fixture());
  const toast = jest.spyOn(screen, 'showHUDMessage').mockReturnValue();
  screen.store.features.open(lock(name), code);
  await waitUntil(() => steps.length > 0 || !!popup() || toast.mock.calls.length > 0);
  const [[, route, params = {}] = []] = steps as [string, string, { type?: number }][];
  const result = route
    ? [route, ...(params.type === undefined ? [] : [params.type])]
    : (toast.mock.lastCall?.[0] ?? popup()?.content ?? popup()?.headerTitle);
  close();
  return result;
}

test.each([
  ['Front door', 'Otp', ['createTempPwdGuide']],
  ['Villa', 'Otp', ['generalWebviewPage', WEB_VIEW_TYPE.TEMP_PASSWORD]],
  ['Studio', 'UserManage', ['userListPage']],
  ['Villa', 'UserManage', ['generalWebviewPage', WEB_VIEW_TYPE.USER_LIST]],
  ['Front door', 'CustomTheme', ['customThemeInfoPage']],
  ['Villa', 'AIButler', ['generalWebviewPage', WEB_VIEW_TYPE.AI_BUTLER]],
  ['Front door', 'ShareUser', ['selectSetLockUserPage', 3]],
  ['Holiday home', 'ShareUser', 'Feature not supported yet'],
  ['Front door', 'toString', 'Feature not supported yet'],
])('%s, %s: %j', async (name, code, expected) => {
  expect(await pressed(name, code)).toEqual(expected);
});

test.each([
  ['Villa', 'Otp'],
  ['Villa', 'AIButler'],
  ['Front door', 'CustomTheme'],
  ['Front door', 'SystemSetting'],
])('%s, %s: who the user is can’t be found out, and they are told', async (name, code) => {
  faults(simulated.world).set('all', { status: 500 });
  expect(await pressed(name, code)).toBe(strings('common.getDataFailPopContent'));
});

test.each([
  ['ShareUser', 'cardHomePage.shareDeviceWarningTip'],
  ['AIButler', 'lockDetailPage.aiButlerNotAdminTip'],
] as const)('%s is for the administrator of a lock, as others learn', async (code, why) => {
  for (const user of lockRegistry(simulated.world).findByModel('W7')?.users ?? []) {
    user.flags &= ~flags.admin;
  }
  expect(await pressed('Villa', code)).toBe(strings(why));
});

test.each(['Otp', 'RemoteVideo'])('%s: whoever has lost the lock is led home', async (code) => {
  const { world } = simulated;
  world.account('13800000001', { nickName: 'Robin' }).removeDevice(lock('Villa').sn);
  const { screen, steps, popup, close } = openStore(new Fixture());
  const toast = jest.spyOn(screen, 'showHUDMessage').mockReturnValue();
  await screen.store.features.open(lock('Villa'), code);
  expect(toast.mock.calls).toEqual([[strings('customThemeInfoPage.themeDeviceNotExistTitle')]]);
  expect([steps, popup()]).toEqual([[['reset', ['mainPage']]], undefined]);
  close();
});

test('once known, the user is asked for behind what opens', async () => {
  const { world } = simulated;
  const questions = () =>
    world.events.all('call').filter(({ title }) => title === 'GET_USER_LIST').length;
  await pressed('Villa', 'Otp');
  expect(questions()).toBe(1);
  faults(world).set('all', { status: 500 });
  expect(await pressed('Villa', 'Otp')).toEqual([
    'generalWebviewPage',
    WEB_VIEW_TYPE.TEMP_PASSWORD,
  ]);
  await waitUntil(() => questions() === 2);
});

test('a lock is shared by one look at it', async () => {
  const { events } = simulated.world;
  const before = events.all('call').length;
  await pressed('Villa', 'ShareUser');
  const asked = events.all('call').map(({ title }) => title);
  expect(
    asked.slice(before).filter((title) => title === 'GENERAL_LOCK_GET_LOCK_STATUS'),
  ).toHaveLength(1);
});

test('without a microphone a visitor can be seen, and whoever asked for the video hears why not', async () => {
  const { world } = simulated;
  world.phone.refusedPermissions.add('android.permission.RECORD_AUDIO');
  const { screen, steps, popup, press, close } = openStore(new Fixture());
  const { features } = screen.store;
  const routes = () => steps.map(([, route]) => route);
  const why = strings('common.remoteUnlockMicAuthPopContent');
  const refuse = async () => {
    await waitUntil(() => popup()?.content === why);
    press(strings('common.cancelTxt'));
  };
  await Promise.all([features.open(lock('Villa'), 'RemoteVideo'), refuse()]);
  expect(routes()).toEqual([]);
  await Promise.all([features.answerVisitor(lock('Villa')), refuse()]);
  expect(routes()).toEqual(['remoteVideoWebViewPage']);

  // Another screen would hide the question, and the visitor waits.
  runInAction(() => {
    screen.store.isFocused = false;
  });
  await features.answerVisitor(lock('Villa'));
  expect(routes()).toHaveLength(2);
  close();
});

test('whoever has gone elsewhere meanwhile is not led on', async () => {
  const { screen, steps, popup, close } = openStore(new Fixture());
  const ways = ['UserManage', 'Otp', 'RemoteVideo'].map((code) =>
    screen.store.features.open(lock('Villa'), code),
  );
  runInAction(() => {
    screen.store.isFocused = false;
  });
  await Promise.all(ways);
  expect([steps, popup()]).toEqual([[], undefined]);
  close();
});

test('the door of a lock shows a visitor, or is watched if the lock can be reached', async () => {
  const { world } = simulated;
  const watch = [strings('common.remoteManagePopContent'), '视频监控'];
  expect(watch).toContain(await pressed('Front door', 'RemoteVideo'));
  expect(await pressed('Apartment', 'RemoteVideo')).toBe('门锁电量过低，请及时充电');
  expect(await pressed('Villa', 'RemoteVideo')).toBe(
    strings('common.keepAliveNotOnlinePopContentV2'),
  );
  lockRegistry(world).current = lockRegistry(world).findByModel('W7');
  await runAction(world, 'setLockState', '{"state":"awake"}');
  const { VIDEO_MONITOR, VIDEO_TALK_CHECK } = WEB_VIEW_TYPE;
  expect(await pressed('Villa', 'RemoteVideo')).toEqual(['remoteVideoWebViewPage', VIDEO_MONITOR]);
  // Another phone knows nothing of it.
  currentUserSettings().setLookOutsideTaskId('');
  expect(await pressed('Villa', 'RemoteVideo')).toBe(
    strings('lockDetailPage.deviceOtherUserMonitoringTitle'),
  );

  visits(world).ring(lock('Front door').sn);
  visits(world).ring(lock('Villa').sn);
  expect(await pressed('Front door', 'RemoteVideo')).toEqual(['remoteUnlock']);
  expect(await pressed('Villa', 'RemoteVideo')).toEqual([
    'remoteVideoWebViewPage',
    VIDEO_TALK_CHECK,
  ]);
});

test('whoever looks at a door is not heard there, unless they want it', async () => {
  const { screen, steps, press, close } = openStore(new Fixture());
  const asking = confirmMonitoring(screen, lock('Front door'));
  press('监控');
  await asking;
  expect(steps[0]).toMatchObject(['navigate', 'remoteOpt', { closeMicAndSpeaker: true }]);
  close();
});
