import { CardController } from '@orsel/devices/CardController';
import { webPages } from '@orsel/foundation/constants/webPages';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { setLanguage, strings } from '@orsel/i18n/strings';
import { continueAs } from '@orsel/testing/continueAs';
import { openStore } from '@orsel/testing/openStore';
import { until } from '@orsel/testing/until';
import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { locksAround } from '@simulator/devices/lock/LocksAround';
import { simulatedWorld } from '@simulator/testing';
import { furnishSample } from '@simulator/world/sampleWorld';
import { runInAction } from 'mobx';
import { LockPageStore } from './LockPageStore';

class Fixture extends LockPageStore {
  readonly name = 'LockPageStore';
}

const simulated = simulatedWorld();
const { WEB_VIEW_TYPE } = webPages;
let cards: Awaited<ReturnType<CardController['_getDeviceList']>>['devices'];

beforeEach(async () => {
  setLanguage('en');
  const { world } = simulated;
  furnishSample(world);
  await continueAs(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
  cards = (await CardController.getInstance()._getDeviceList()).devices;
});

afterEach(clearCache);

function lock(name: string) {
  const card = cards.find((one) => one.name === name);
  if (!card) {
    throw new Error(`There is no "${name}"`);
  }
  return card;
}

/** What a press on a feature comes to: a screen with what tells it from others, or words. */
async function pressed(name: string, code: string) {
  const { screen, steps, popup, close } = openStore(new Fixture());
  const toast = jest.spyOn(screen, 'showHUDMessage').mockReturnValue();
  screen.featuresOnPress(lock(name), code);
  await until(() => steps.length > 0 || !!popup() || toast.mock.calls.length > 0);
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
])('%s, %s: who the user is can’t be found out, and they are told', async (name, code) => {
  faults(simulated.world).set('all', { status: 500 });
  expect(await pressed(name, code)).toBe(strings('common.getDataFailPopContent'));
});

test('whoever has gone elsewhere meanwhile is not led on', async () => {
  const { screen, steps, popup, close } = openStore(new Fixture());
  const ways = ['UserManage', 'Otp', 'RemoteVideo'].map((code) =>
    screen.featuresOnPress(lock('Villa'), code),
  );
  runInAction(() => {
    screen.store.isInFront = false;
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
  locksAround(world).atHand = locksAround(world).ofModel('W7');
  await runAction(world, 'setLockState', '{"state":"awake"}');
  const { VIDEO_MONITOR, VIDEO_TALK_CHECK } = WEB_VIEW_TYPE;
  expect(await pressed('Villa', 'RemoteVideo')).toEqual(['remoteVideoWebViewPage', VIDEO_MONITOR]);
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
