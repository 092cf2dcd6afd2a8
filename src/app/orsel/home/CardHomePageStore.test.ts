import { appWide } from '@orsel/appwide/AppWideController';
import { accounts } from '@orsel/cloud/account/AccountController';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { listenForRings } from '@orsel/framework/lock/listenForRings';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import type { ParamsOf } from '@orsel/framework/routes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { setLanguage, strings } from '@orsel/i18n/strings';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { ios } from '@simulator/phone/phoneModels';
import { simulatedWorld } from '@simulator/testing';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { runInAction, when } from 'mobx';
import { CardHomePageStore } from './CardHomePageStore';
import { JumpType } from './store/CardOpener';

const simulated = simulatedWorld();

const calls = (name: string) =>
  simulated.world.events.all('call').filter(({ title }) => title === name).length;

async function signIn() {
  const { world } = simulated;
  seedSampleWorld(world);
  await setCurrentUser(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
}

function openHome(params?: ParamsOf<'cardHome'>) {
  const store = new CardHomePageStore(params);
  const gotoAddDevicesPage = jest.fn();
  const card = (name: string) => {
    const found = store.deviceList.find((one) => one.name === name);
    if (!found) {
      throw new Error(`There is no "${name}"`);
    }
    return found;
  };
  return { store, card, gotoAddDevicesPage, ...openStore(store, { gotoAddDevicesPage }) };
}

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
}

/** A screen deals with the door of this lock, and with this visitor if it knows them. */
function standAt(card: CardDeviceInfoModel, tid?: string) {
  const { screen, close } = openStore(new DoorPageStore());
  listenForRings(screen.store, card, { canBeReplaced: () => false, tid: () => tid });
  const cover = (isCovered: boolean) =>
    runInAction(() => {
      screen.store.isFocused = !isCovered;
    });
  return { cover, leave: close };
}

/** Where the store went, without what the screens are given. */
const routes = (steps: unknown[][]) => steps.map(([, route]) => route);

async function openKnownHome() {
  await signIn();
  const home = openHome();
  await when(() => home.store.isListLoaded);
  return home;
}

beforeEach(() => setLanguage('en'));
afterEach(() => {
  Config.getInstance().setCurrentRouteName('cardHome');
  clearCache();
});

test('the cards of the last visit are there before the cloud answers, which is asked once', async () => {
  const first = await openKnownHome();
  first.close();

  faults(simulated.world).set('GET_LOCK_CARD_LIST', { delay: 200 });
  jest
    .spyOn(PeripheralBleService.getInstance(), 'initData')
    .mockRejectedValue(new Error('no key store'));
  const asked = calls('GET_LOCK_CARD_LIST');
  const { store, close } = openHome();
  await when(() => store.deviceList.length > 0);
  expect([store.isListLoaded, store.isRefreshing, store.deviceList.length]).toEqual([
    false,
    true,
    17,
  ]);
  store.refreshDeviceList();
  await when(() => !store.isRefreshing);
  expect(calls('GET_LOCK_CARD_LIST') - asked).toBe(1);
  close();
});

test('a sign-in has asked for the devices already, and what else there is to ask waits for them', async () => {
  await signIn();
  faults(simulated.world).set('GET_LOCK_CARD_LIST', { delay: 200 });
  const list = cards().fetchDeviceListInStages();
  const { store, close } = openHome({ list });
  // The rest of the list may arrive before an awaited `when` continues.
  const firstShown = new Promise((resolve) => {
    const read = () => resolve([store.isListLoaded, store.deviceList]);
    when(() => store.deviceList.length > 0, read);
  });
  expect(await firstShown).toEqual([false, await list.first]);
  await when(() => store.isListLoaded);
  expect(store.deviceList).toHaveLength(17);
  expect([calls('GET_LOCK_CARD_LIST'), calls('CHECK_APP_UPGRADE')]).toEqual([1, 0]);
  await waitUntil(() => calls('CHECK_APP_UPGRADE') > 0);
  close();
});

test('what changes while the list is fetched shows, and only its card is drawn anew', async () => {
  const { store, card, close } = await openKnownHome();
  const [door, villa] = [card('Front door'), card('Villa')];
  const { world } = simulated;
  faults(world).set('GET_LOCK_CARD_LIST', { delay: 100, times: 1 });
  const refreshed = store.refreshDeviceList();
  await world.events.next('call', ({ title }) => title === 'GET_LOCK_CARD_LIST');
  const robin = world.account('13800000001');
  // The answer that is on its way may have been made before.
  jest.spyOn(robin, 'cardRows').mockReturnValueOnce(robin.cardRows());
  robin.deviceNames.set(door.sn, 'Old door');
  store.notices.onReceivePushMessage({ type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS });
  await refreshed;
  expect(card('Old door')).not.toBe(door);
  expect(card('Villa')).toBe(villa);

  // What a screen has learned of a lock holds for that visit.
  villa.appUserRole = 1;
  await store.refreshDeviceList();
  expect(card('Villa').appUserRole).toBeUndefined();
  close();
});

test('the cards are looked at again after another screen, and after long or with news in another app', async () => {
  const { store, close } = await openKnownHome();
  const now = jest.spyOn(Date, 'now');
  const beAway = (seconds: number, hasNews = false) => {
    const left = Date.now();
    store.appStateActive = false;
    store.onAppStateChanged();
    if (hasNews) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
    }
    expect(store.isRefreshing).toBe(false);
    now.mockReturnValue(left + 1000 * seconds);
    store.appStateActive = true;
    store.onAppStateChanged();
    return store.isRefreshing;
  };
  runInAction(() => expect([beAway(29), beAway(31)]).toEqual([false, true]));
  await when(() => !store.isRefreshing);
  runInAction(() => expect(beAway(1, true)).toBe(true));
  now.mockRestore();
  await when(() => !store.isRefreshing);
  store.onReturn();
  expect(store.isRefreshing).toBe(true);
  close();
});

test('without a network a lock opens over Bluetooth, and the list comes once there is one', async () => {
  const { store, card, popup, close } = await openKnownHome();
  const { world } = simulated;
  await globalSettingDao.removeProfileData();
  faults(world).set('GET_LOCK_CARD_LIST', { status: 500, times: 1 });
  await store.refreshDeviceList();
  expect(store.hasListFailed).toBe(true);

  world.phone.online = false;
  await when(() => !store.isNetwork);
  // An answer that was on its way by then brings no network back.
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, true);
  expect(store.isNetwork).toBe(false);
  const open = jest.spyOn(store.opener.features, 'open').mockReturnValue(undefined);
  await store.opener.checkIsSupportDevice(card('Holiday home'), feature);
  expect([open.mock.lastCall?.[1], popup()]).toEqual(['BleUnlock', undefined]);
  const asked = calls('GET_LOCK_CARD_LIST');
  world.phone.online = true;
  await when(() => !store.hasListFailed && !store.isRefreshing);
  expect(calls('GET_LOCK_CARD_LIST')).toBe(asked + 1);
  close();
});

/** What is to be tried again needn't be waited for. */
function hurry(store: CardHomePageStore) {
  const after = store.runAfter.bind(store);
  jest.spyOn(store, 'runAfter').mockImplementation((time, work) => after(time / 100, work));
}

test('what a start could not ask or tell once is asked and told again', async () => {
  await signIn();
  Config.getInstance().setHasRequestAnnouncement(false);
  const names = [
    'CHECK_APP_UPGRADE',
    'GET_ANNOUNCEMENT_LIST',
    'REPORT_MOBILE_KEYIDS',
    'SET_LOCAL_LANG',
  ] as const;
  for (const name of names) {
    faults(simulated.world).set(name, { status: 500, times: 1 });
  }
  const initData = jest.spyOn(PeripheralBleService.getInstance(), 'initData');
  initData.mockRejectedValueOnce(new Error('no key store'));
  const checkKey = jest.spyOn(accounts(), 'checkKeyLabelState');
  checkKey
    .mockResolvedValueOnce({ failure: new BaseException(0) })
    .mockResolvedValue({ data: true });
  const lost = new BaseException(BaseException.INIT_ECC_KEY_PAIR_ERROR);
  jest.spyOn(appWide(), 'checkDeviceKeyIsComplete').mockResolvedValue({ failure: lost });
  const { store, steps, close } = openHome({ from: 'splashPage' });
  hurry(store);
  await waitUntil(
    () =>
      [checkKey, initData].every(({ mock }) => mock.calls.length === 2) &&
      names.every((name) => calls(name) > 1),
  );
  // But for a key that is lost: the user has read so.
  expect(routes(steps)).toEqual(['lostKeyAlert']);
  close();
});

/** The serial of one of Robin's locks, whatever the home knows. */
function serialOf(name: string) {
  const rows = simulated.world.account('13800000001').cardRows();
  return rows.find(({ nickname }) => nickname === name)?.sn ?? '';
}

test('after a short failure of the cloud the list comes by itself, and so does who has rung', async () => {
  (await openKnownHome()).close();
  const { world } = simulated;
  visits(world).ring(serialOf('Front door'));
  faults(world).set('GET_LOCK_CARD_LIST', { status: 500, times: 2 });
  faults(world).set('GET_REMOTE_UNLOCK_TASK', { status: 500, times: 1 });
  const { store, card, steps, close } = openHome();
  hurry(store);
  await when(() => store.hasListFailed);
  await waitUntil(() => steps.length > 0);
  expect(steps).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Front door') })],
  ]);
  await when(() => !store.hasListFailed);
  close();
});

test('a card whose profile has not come in time gets it by itself', async () => {
  await signIn();
  const { world } = simulated;
  const rows = world.account('13800000001').cardRows();
  const { uiProfileUrl = '' } = rows.find(({ nickname }) => nickname === 'Studio') ?? {};
  publishedDocuments(world).set(uiProfileUrl, 'not yet');
  const { store, card, close } = openHome();
  const after = store.runAfter.bind(store);
  jest.spyOn(store, 'runAfter').mockImplementation((time, work) => after(time / 100, work));
  await when(() => store.isListLoaded);
  expect(card('Studio').uiProfile).toBeNull();
  publishedDocuments(world).delete(uiProfileUrl);
  await when(() => Boolean(card('Studio').uiProfile));
  close();
});

test('a home that the cloud leaves alone can be pulled again, and hears of a new app', async () => {
  await signIn();
  await runAction(simulated.world, 'offerUpgrade', '{"kind":"optional"}');
  faults(simulated.world).set('GET_LOCK_CARD_LIST', { status: 500, times: 1 });
  const { store, card, screen, close } = openHome();
  await when(() => store.hasListFailed && !store.isRefreshing);
  await waitUntil(() => screen.overlays.upgradeView.isOpen);
  store.refreshDeviceList();
  await when(() => store.deviceList.length === 17);
  const { leave } = standAt(card('Garage'));
  expect(overlayStack.hasVisibleOverlay).toBe(false);
  leave();
  expect(overlayStack.hasVisibleOverlay).toBe(true);
  screen.hidenUpgrade();
  close();
});

test('what a start has to tell comes one after another', async () => {
  await signIn();
  const { world } = simulated;
  world.phone.refusedPermissions.add('notifications');
  await runAction(world, 'publishAnnouncement', '{}');
  Config.getInstance().setHasRequestAnnouncement(false);
  const { screen, popup, press, close } = openHome();
  await waitUntil(() => popup() !== undefined);
  await waitUntil(() => calls('GET_ANNOUNCEMENT_LIST') > 0);
  await new Promise(setImmediate);
  expect(screen.overlays.AnnouncementView.isOpen).toBe(false);
  press(strings('common.cancelTxt'));
  await waitUntil(() => screen.overlays.AnnouncementView.isOpen);
  expect(popup()).toBeUndefined();
  close();
});

test('a sanitizer can be given up, and stays when the cloud refuses', async () => {
  const { store, card, press, toast, close } = await openKnownHome();
  const giveUp = (name: string) => {
    store.deleteDevice(card(name));
    press(strings('common.confirmTxt'));
  };
  faults(simulated.world).set('SANITIZER_UNBIND', { code: 7, times: 1 });
  giveUp('Bedroom air');
  await waitUntil(() => toast() === strings('errorMessage.optError'));
  expect(store.deviceList).toHaveLength(17);
  // It doesn't wait for the list, which may not come.
  faults(simulated.world).set('GET_LOCK_CARD_LIST', { code: 7 });
  giveUp('Bedroom air');
  await when(() => store.deviceList.length === 16);
  expect(store.deviceList.map(({ name }) => name)).not.toContain('Bedroom air');
  // As little does what is given up on a screen of its own.
  await unwrap(d1Locks().unbindLock(card('Studio').lockSn));
  expect(store.deviceList.map(({ name }) => name)).not.toContain('Studio');
  close();
});

const detail = JumpType.JUMP_TYPE_TO_DEVICE_DETAIL_PAGE;
const feature = JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE;
const visitor = JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE;

test('a press on a card leads to the device, or tells why not', async () => {
  const { store, card, steps, popup, close } = await openKnownHome();
  const pressed = async (name: string, jumpType: number = detail) => {
    steps.length = 0;
    await store.opener.checkIsSupportDevice(card(name), jumpType);
    return routes(steps)[0] ?? popup()?.content;
  };
  expect(await pressed('Front door')).toBe('lockDetailPage');
  expect(await pressed('Bedroom air')).toBe('sanitizerDetailPage');
  expect(await pressed('Holiday home', visitor)).toBe('remoteUnlock');
  expect(await pressed('Studio', feature)).toBe('createTempPwdGuide');
  expect(await pressed('Garden gate')).toBe(
    strings('cardHomePage.deviceNotConnect', { name: 'Garden gate' }),
  );
  expect(await pressed('Letter box')).toBe(
    strings('cardHomePage.deviceNotAuth', { name: 'Letter box' }),
  );

  // What the lock's screen shows could not be had with the list.
  for (const profile of ['uiProfile', 'featuresProfile'] as const) {
    card('Villa')[profile] = null;
    steps.length = 0;
    await store.opener.checkIsSupportDevice(card('Villa'), detail);
    expect(steps).toEqual([['navigate', 'lockDetailPage', { lockInfo: card('Villa') }]]);
    expect(card('Villa')[profile]).not.toBeNull();
  }
  card('Studio').featuresProfile = null;
  expect(await pressed('Studio', feature)).toBe('createTempPwdGuide');
  expect(card('Studio').featuresProfile).not.toBeNull();

  // Of two presses the last one counts.
  steps.length = 0;
  await Promise.all([
    store.opener.checkIsSupportDevice(card('Front door'), detail),
    store.opener.checkIsSupportDevice(card('Villa'), detail),
  ]);
  expect(steps).toEqual([['navigate', 'lockDetailPage', { lockInfo: card('Villa') }]]);

  // Nor does a lock open over what the user has gone to meanwhile.
  steps.length = 0;
  const opened = store.opener.checkIsSupportDevice(card('Front door'), detail);
  runInAction(() => {
    store.isFocused = false;
  });
  await opened;
  expect(steps).toEqual([]);
  close();
});

test('an app that is too old for a device says so, and an iPhone offers to add lost locks again', async () => {
  simulated.world.phone.facts = { ...ios, appVersion: '7.1.0' };
  await simulated.restartApp();
  const { store, card, steps, popup, press, close } = await openKnownHome();
  await store.opener.checkIsSupportDevice(card('Front door'), visitor);
  expect(popup()?.content).toContain('"Front door"');
  press(strings('cardHomePage.updateBtnTxt'));
  await waitUntil(() => popup()?.content === strings('common.appIsNewVersionPopContent'));
  expect(steps).toEqual([]);

  await store.opener.checkIsSupportDevice(card('Letter box'), detail);
  press(strings('cardHomePage.goToBind'));
  await waitUntil(() => steps.length > 0);
  expect(routes(steps)).toEqual(['bindScanQRLockGuidePage']);
  close();
});

const notify = notifications;

test('tapped notifications lead to what they are about, as far as they can be read', async () => {
  const { store, card, screen, steps, popup, close } = await openKnownHome();
  const showTopNoticePop = jest.spyOn(screen, 'showTopNoticePop').mockReturnValue();
  const about = (name: string) => JSON.stringify({ deviceId: card(name).deviceId });
  /** What the banner says happened, and where a tap on it leads. */
  const noticed = async (type: number | string, data?: string) => {
    showTopNoticePop.mockClear();
    steps.length = 0;
    store.notices.onNoticeClick({ type, data });
    const [notice] = showTopNoticePop.mock.lastCall ?? [];
    if (!notice) {
      return undefined;
    }
    await notice.onClick?.(notice);
    await waitUntil(() => steps.length > 0);
    const [[, route, params]] = steps as [[string, string, { currentRecordType?: number }]];
    return [notice.content?.match(/(\w+) (Alarm|event)/)?.[1], route, params.currentRecordType];
  };

  const { THEFT_PUSH_TO_APP: theft, HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY: opened } = notify;
  expect(await noticed(theft, about('Front door'))).toEqual([
    'theft',
    'generalLockDeviceDynamicPage',
    3,
  ]);
  expect(await noticed(String(opened), about('Front door'))).toEqual([
    'opening',
    'generalLockDeviceDynamicPage',
    1,
  ]);
  expect(await noticed(theft, about('Holiday home'))).toBeUndefined();
  expect(await noticed(theft, 'no JSON')).toBeUndefined();
  expect(await noticed(theft)).toBeUndefined();

  // On a slow network what the lock can do comes later than its card.
  card('Office').featuresProfile = null;
  expect(await noticed(theft, about('Office'))).toBeUndefined();
  await store.invalidateDeviceList();
  expect(showTopNoticePop).toHaveBeenCalledTimes(1);

  const alarm = [card('Front door').deviceId, '1', 'https://media.test/alarm.jpg', '1700000000'];
  expect(await noticed('3', alarm.join('||'))).toEqual(['lingering', 'imageViewer', undefined]);
  // It stays for a moment after the tap.
  const [[notice] = []] = showTopNoticePop.mock.calls;
  await notice?.onClick?.(notice);
  expect(routes(steps)).toEqual(['imageViewer']);
  expect(await noticed(3, alarm.slice(1).join('||'))).toBeUndefined();

  Object.assign(card('Front door'), { showType: locks.LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN });
  expect(await noticed(opened, about('Front door'))).toBeUndefined();
  expect(popup()?.content).toBe(
    strings('cardHomePage.deviceUserForbidden', { name: 'Front door' }),
  );
  close();
});

test('a notification that another phone has signed in ends no session that the cloud still takes', async () => {
  const { store, steps, close } = await openKnownHome();
  const resetData = { phoneModel: 'Phone S9' };
  const notice = { type: '10', data: JSON.stringify(resetData) };
  store.notices.onNoticeClick(notice);
  await when(() => !store.isRefreshing);
  expect([steps, Config.getInstance().getNoticeData()]).toEqual([[], null]);

  await runAction(simulated.world, 'signInElsewhere', '');
  store.notices.onNoticeClick(notice);
  await waitUntil(() => steps.length > 0);
  expect(steps).toEqual([['reset', ['login', { resetData }]]]);
  close();
});

test.each([
  ['Front door', 2, 'remoteUnlock'],
  ['Studio', 1, 'remoteUnlock'],
  ['Villa', 2, 'remoteVideoWebViewPage'],
])(
  'a notification of a visitor at "%s" starts the app and leads there, whatever the cloud says',
  async (name, type, page) => {
    const { card: known, close: end } = await openKnownHome();
    const { sn, deviceId } = known(name);
    end();
    const { world } = simulated;
    faults(world).set('GET_LOCK_CARD_LIST', { status: 500 });
    faults(world).set('GET_REMOTE_UNLOCK_TASK', { status: 500 });
    faults(world).set('GET_USER_LIST', { status: 500, times: 1 });
    const data = type === 2 ? JSON.stringify({ deviceId }) : sn;
    Config.getInstance().setNoticeData({ type, data });
    const { steps, popup, press, close } = openHome();
    await waitUntil(() => steps.length > 0 || popup() !== undefined);
    if (popup()) {
      // Who they are on this lock the phone has to ask.
      press(strings('common.retryTxt'));
      await waitUntil(() => steps.length > 0);
    }
    expect(routes(steps)).toEqual([page]);
    close();
  },
);

test('a visitor at a lock that was shared with the user a moment ago is not missed', async () => {
  const { store, card, steps, close } = await openKnownHome();
  const { deviceId, sn } = card('Front door');
  const robin = simulated.world.account('13800000001', { nickName: 'Robin' });
  const shared = robin.devices.find((device) => device.cardRow(robin).sn === sn);
  robin.removeDevice(sn);
  await store.invalidateDeviceList();
  const tap = () => store.notices.onNoticeClick({ type: 2, data: JSON.stringify({ deviceId }) });
  tap();
  await when(() => !store.isRefreshing);
  expect(steps).toEqual([]);

  robin.addDevices(...(shared ? [shared] : []));
  tap();
  await waitUntil(() => steps.length > 0);
  expect(routes(steps)).toEqual(['remoteUnlock']);
  close();
});

test('whoever rings at a lock that the user has just lost is not offered again and again', async () => {
  const { store, card, steps, popup, toast, close } = await openKnownHome();
  const { deviceId, sn } = card('Villa');
  simulated.world.account('13800000001', { nickName: 'Robin' }).removeDevice(sn);
  store.notices.onNoticeClick({ type: 2, data: JSON.stringify({ deviceId }) });
  await waitUntil(() => toast() !== undefined || popup() !== undefined);
  expect([toast(), popup(), steps]).toEqual([
    strings('customThemeInfoPage.themeDeviceNotExistTitle'),
    undefined,
    [],
  ]);
  close();
});

test('what the home has to say of a visitor shows over other screens, and never over the next visitor', async () => {
  const { store, card, screen, steps, press, gotoAddDevicesPage, close } = await openKnownHome();
  runInAction(() => {
    store.isFocused = false;
  });
  const { anyScreenView } = screen.overlays;
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  expect(anyScreenView.isOpen).toBe(true);
  press(strings('cardHomePage.remoteUnlockRequestAdd'));
  expect(gotoAddDevicesPage).toHaveBeenCalled();
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  store.notices.onNoticeClick({ type: 1, data: card('Studio').sn });
  expect(anyScreenView.isOpen).toBe(false);
  await waitUntil(() => routes(steps).includes('remoteUnlock'));

  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  expect(anyScreenView.isOpen).toBe(true);
  clearCache();
  expect(anyScreenView.isOpen).toBe(false);
  close();
});

test('the way to a visitor shows over other screens, and ends where another one is answered', async () => {
  const { store, card, screen, steps, close } = await openKnownHome();
  runInAction(() => {
    store.isFocused = false;
  });
  faults(simulated.world).set('GET_USER_LIST', { delay: 500 });
  const { deviceId } = card('Villa');
  store.notices.onNoticeClick({ type: 2, data: JSON.stringify({ deviceId }) });
  const { anyScreenLoadingView } = screen.overlays;
  await waitUntil(() => anyScreenLoadingView.isOpen);
  expect(overlayStack.hasVisibleOverlay).toBe(true);
  const { leave } = standAt(card('Garage'));
  expect(overlayStack.hasVisibleOverlay).toBe(false);
  await waitUntil(() => !anyScreenLoadingView.isOpen);
  await new Promise(setImmediate);
  expect(steps).toEqual([]);
  leave();
  close();
});

test('who rings next at a door is shown, though the last visitor was still on the screen', async () => {
  const { store, card, steps, close } = await openKnownHome();
  const ring = () => visits(simulated.world).ring(card('Garage').sn);
  const { leave } = standAt(card('Garage'), ring().tid);
  ring();
  store.onAppStateChanged();
  leave();
  await waitUntil(() => steps.length > 0);
  expect(steps).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Garage') })],
  ]);
  close();
});

test('a second request that the cloud lists for the same lock leads nobody back there', async () => {
  const { card, steps, close } = await openKnownHome();
  const ring = (door: string) => visits(simulated.world).ring(card(door).sn);
  const listed = () => unwrap(generalLocks().getCurrentRemoteUnlockTask());
  const { leave } = standAt(card('Garage'), ring('Garage').tid);
  const seen = await listed();
  ring('Front door');
  const data = [...seen, ...seen.map((task) => ({ ...task, tid: 'second' })), ...(await listed())];
  jest.spyOn(generalLocks(), 'getCurrentRemoteUnlockTask').mockResolvedValue({ data });
  leave();
  await waitUntil(() => steps.length > 0);
  expect(steps).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Front door') })],
  ]);
  close();
});

test('a visitor leads to the door, also when the notification started the app', async () => {
  await signIn();
  const { world } = simulated;
  const garage = serialOf('Garage');
  visits(world).ring(garage);
  Config.getInstance().setNoticeData({ type: '0', data: garage });
  const { store, card, steps, popup, press, gotoAddDevicesPage, close } = openHome();
  await waitUntil(() => steps.length > 0);
  expect(steps).toEqual([
    [
      'navigate',
      'remoteUnlock',
      expect.objectContaining({ lockInfo: card('Garage'), fromPage: 1 }),
    ],
  ]);
  expect(Config.getInstance().getNoticeData()).toBeNull();

  // Nobody is torn from one visitor by another, nor back to the one whom they have seen to.
  const { cover, leave } = standAt(card('Garage'));
  steps.length = 0;
  const question = jest.spyOn(generalLocks(), 'getCurrentRemoteUnlockTask');
  const asked = async () => {
    store.onAppStateChanged();
    await question.mock.results.at(-1)?.value;
    await new Promise(setImmediate);
    return steps;
  };
  cover(true);
  expect(await asked()).toEqual([]);
  cover(false);
  visits(world).ring(card('Front door').sn);
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  expect([await asked(), popup()]).toEqual([[], undefined]);
  leave();
  await waitUntil(() => steps.length > 0);
  expect(steps).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Front door') })],
  ]);
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  await waitUntil(() => popup() !== undefined);
  press(strings('cardHomePage.remoteUnlockRequestAdd'));
  expect(gotoAddDevicesPage).toHaveBeenCalled();

  // Some phones hand numbers on as text.
  const { deviceId } = card('Front door');
  store.notices.onNoticeClick({ type: '2', data: JSON.stringify({ deviceId }) });
  await waitUntil(() => routes(steps).includes('remoteUnlock'));
  close();
});
