import { appWide } from '@orsel/appwide/AppWideController';
import { accounts } from '@orsel/cloud/account/AccountController';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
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
const detailScreen = JumpType.JUMP_TYPE_TO_DEVICE_DETAIL_PAGE;
const quickFeature = JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE;
const visitorScreen = JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE;

const requestCount = (name: string) =>
  simulated.world.events.all('call').filter(({ title }) => title === name).length;

/** Signs in Robin, who has 17 devices. */
async function signIn() {
  const { world } = simulated;
  seedSampleWorld(world);
  await setCurrentUser(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
}

function openHome(params?: ParamsOf<'cardHome'>) {
  const store = new CardHomePageStore(params);
  const gotoAddDevicesPage = jest.fn();
  const card = (name: string) => {
    const found = store.deviceList.find((device) => device.name === name);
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

/** Opens a screen for the lock's door. `tid`: ID of the visitor that the screen shows, if known. */
function openDoorScreen(card: CardDeviceInfoModel, tid?: string) {
  const { screen, unmount } = openStore(new DoorPageStore());
  listenForRings(screen.store, card, { canBeReplaced: () => false, tid: () => tid });
  const setCovered = (isCovered: boolean) =>
    runInAction(() => {
      screen.store.isFocused = !isCovered;
    });
  return { setCovered, leave: unmount };
}

const routes = (steps: unknown[][]) => steps.map(([, route]) => route);

async function openLoadedHome() {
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

test('shows the cached cards while the list loads, and requests the list only once', async () => {
  const first = await openLoadedHome();
  first.unmount();

  faults(simulated.world).set('GET_LOCK_CARD_LIST', { delay: 200 });
  // The list loads even if the phone's keys can't be loaded.
  jest
    .spyOn(PeripheralBleService.getInstance(), 'initData')
    .mockRejectedValue(new Error('no key store'));
  const previousCount = requestCount('GET_LOCK_CARD_LIST');
  const { store, unmount } = openHome();
  await when(() => store.deviceList.length > 0);
  expect([store.isListLoaded, store.isRefreshing, store.deviceList.length]).toEqual([
    false,
    true,
    17,
  ]);
  store.refreshDeviceList();
  await when(() => !store.isRefreshing);
  expect(requestCount('GET_LOCK_CARD_LIST') - previousCount).toBe(1);
  unmount();
});

test('shows the list that the sign-in has requested, and sends less urgent requests afterwards', async () => {
  await signIn();
  faults(simulated.world).set('GET_LOCK_CARD_LIST', { delay: 200 });
  const list = cards().fetchDeviceListInStages();
  const { store, unmount } = openHome({ list });
  // An awaited `when` might resume only after the rest of the list has arrived.
  const firstShown = new Promise((resolve) => {
    const read = () => resolve([store.isListLoaded, store.deviceList]);
    when(() => store.deviceList.length > 0, read);
  });
  expect(await firstShown).toEqual([false, await list.firstCards]);
  await when(() => store.isListLoaded);
  expect(store.deviceList).toHaveLength(17);
  expect([requestCount('GET_LOCK_CARD_LIST'), requestCount('CHECK_APP_UPGRADE')]).toEqual([1, 0]);
  await waitUntil(() => requestCount('CHECK_APP_UPGRADE') > 0);
  unmount();
});

test('shows a change made during a refresh, and re-renders only the changed card', async () => {
  const { store, card, unmount } = await openLoadedHome();
  const [door, villa] = [card('Front door'), card('Villa')];
  const { world } = simulated;
  faults(world).set('GET_LOCK_CARD_LIST', { delay: 100, times: 1 });
  const refreshed = store.refreshDeviceList();
  await world.events.next('call', ({ title }) => title === 'GET_LOCK_CARD_LIST');
  const robin = world.account('13800000001');
  // The pending response still contains the previous name, "Front door".
  jest.spyOn(robin, 'cardRows').mockReturnValueOnce(robin.cardRows());
  robin.deviceNames.set(door.sn, 'Old door');
  store.notices.onReceivePushMessage({ type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS });
  await refreshed;
  expect(card('Old door')).not.toBe(door);
  expect(card('Villa')).toBe(villa);

  // A refresh drops data that another screen has added to the card.
  villa.appUserRole = 1;
  await store.refreshDeviceList();
  expect(card('Villa').appUserRole).toBeUndefined();
  unmount();
});

test('refreshes when the user returns from another screen, after 30 s in the background, and after a change in the background', async () => {
  const { store, unmount } = await openLoadedHome();
  const now = jest.spyOn(Date, 'now');
  /** Returns whether the list is refreshed when the user returns to the app. */
  const leaveAppFor = (seconds: number, hasChange = false) => {
    const leftAt = Date.now();
    store.appStateActive = false;
    store.onAppStateChanged();
    if (hasChange) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
    }
    expect(store.isRefreshing).toBe(false);
    now.mockReturnValue(leftAt + 1000 * seconds);
    store.appStateActive = true;
    store.onAppStateChanged();
    return store.isRefreshing;
  };
  runInAction(() => expect([leaveAppFor(29), leaveAppFor(31)]).toEqual([false, true]));
  await when(() => !store.isRefreshing);
  runInAction(() => expect(leaveAppFor(1, true)).toBe(true));
  now.mockRestore();
  await when(() => !store.isRefreshing);
  store.onReturn();
  expect(store.isRefreshing).toBe(true);
  unmount();
});

test('unlocks over Bluetooth while offline, and reloads the list when the network returns', async () => {
  const { store, card, popup, unmount } = await openLoadedHome();
  const { world } = simulated;
  // Unlocking doesn't need a cached profile.
  await globalSettingDao.removeProfileData();
  faults(world).set('GET_LOCK_CARD_LIST', { status: 500, times: 1 });
  await store.refreshDeviceList();
  expect(store.hasListFailed).toBe(true);

  world.phone.online = false;
  await when(() => !store.isNetwork);
  // The app emits this event after each response, even one that arrives when the phone is already offline.
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, true);
  expect(store.isNetwork).toBe(false);
  const open = jest.spyOn(store.opener.features, 'open').mockReturnValue(undefined);
  await store.opener.checkIsSupportDevice(card('Holiday home'), quickFeature);
  expect([open.mock.lastCall?.[1], popup()]).toEqual(['BleUnlock', undefined]);
  const previousCount = requestCount('GET_LOCK_CARD_LIST');
  world.phone.online = true;
  await when(() => !store.hasListFailed && !store.isRefreshing);
  expect(requestCount('GET_LOCK_CARD_LIST')).toBe(previousCount + 1);
  unmount();
});

function speedUpTimers(store: CardHomePageStore) {
  const after = store.runAfter.bind(store);
  jest.spyOn(store, 'runAfter').mockImplementation((time, work) => after(time / 100, work));
}

test('retries startup requests that have failed', async () => {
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
  const keyLostError = new BaseException(BaseException.INIT_ECC_KEY_PAIR_ERROR);
  jest.spyOn(appWide(), 'checkDeviceKeyIsComplete').mockResolvedValue({ failure: keyLostError });
  const { store, navigationCalls, unmount } = openHome({ from: 'splashPage' });
  speedUpTimers(store);
  await waitUntil(
    () =>
      [checkKey, initData].every(({ mock }) => mock.calls.length === 2) &&
      names.every((name) => requestCount(name) > 1),
  );
  // A lost key is reported only once.
  expect(routes(navigationCalls)).toEqual(['lostKeyAlert']);
  unmount();
});

/** Serial number of one of Robin's locks. Works before the home screen has loaded the list. */
function serialOf(name: string) {
  const rows = simulated.world.account('13800000001').cardRows();
  return rows.find(({ nickname }) => nickname === name)?.sn ?? '';
}

test('retries the device list and the check for visitors after a cloud failure', async () => {
  (await openLoadedHome()).unmount();
  const { world } = simulated;
  visits(world).ring(serialOf('Front door'));
  faults(world).set('GET_LOCK_CARD_LIST', { status: 500, times: 2 });
  faults(world).set('GET_REMOTE_UNLOCK_TASK', { status: 500, times: 1 });
  const { store, card, navigationCalls, unmount } = openHome();
  speedUpTimers(store);
  await when(() => store.hasListFailed);
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Front door') })],
  ]);
  await when(() => !store.hasListFailed);
  unmount();
});

test('retries a device profile that could not be loaded', async () => {
  await signIn();
  const { world } = simulated;
  const rows = world.account('13800000001').cardRows();
  const { uiProfileUrl = '' } = rows.find(({ nickname }) => nickname === 'Studio') ?? {};
  publishedDocuments(world).set(uiProfileUrl, 'not yet');
  const { store, card, unmount } = openHome();
  speedUpTimers(store);
  await when(() => store.isListLoaded);
  expect(card('Studio').uiProfile).toBeNull();
  publishedDocuments(world).delete(uiProfileUrl);
  await when(() => Boolean(card('Studio').uiProfile));
  unmount();
});

test('offers an app upgrade even if the device list could not be loaded, and hides the offer while a visitor screen is open', async () => {
  await signIn();
  await runAction(simulated.world, 'offerUpgrade', '{"kind":"optional"}');
  faults(simulated.world).set('GET_LOCK_CARD_LIST', { status: 500, times: 1 });
  const { store, card, screen, unmount } = openHome();
  await when(() => store.hasListFailed && !store.isRefreshing);
  await waitUntil(() => screen.overlays.upgradeView.isOpen);
  store.refreshDeviceList();
  await when(() => store.deviceList.length === 17);
  const { leave } = openDoorScreen(card('Garage'));
  expect(overlayStack.hasVisibleOverlay).toBe(false);
  leave();
  expect(overlayStack.hasVisibleOverlay).toBe(true);
  screen.hidenUpgrade();
  unmount();
});

test('shows startup prompts one at a time', async () => {
  await signIn();
  const { world } = simulated;
  world.phone.refusedPermissions.add('notifications');
  await runAction(world, 'publishAnnouncement', '{}');
  Config.getInstance().setHasRequestAnnouncement(false);
  const { screen, popup, pressPopupButton, unmount } = openHome();
  const showAnnouncement = jest.spyOn(screen, 'showAnnouncementPopup');
  await waitUntil(() => popup() !== undefined);
  await waitUntil(() => requestCount('GET_ANNOUNCEMENT_LIST') > 0);
  await new Promise(setImmediate);
  expect(screen.overlays.AnnouncementView.isOpen).toBe(false);
  pressPopupButton(strings('common.cancelTxt'));
  await waitUntil(() => screen.overlays.AnnouncementView.isOpen);
  expect(popup()).toBeUndefined();

  // A confirmed announcement doesn't open again.
  screen.hiddenAnnouncementPopup();
  showAnnouncement.mock.lastCall?.[0].confirmBtnOnPress?.();
  await new Promise(setImmediate);
  expect(screen.overlays.AnnouncementView.isOpen).toBe(false);
  unmount();
});

test('removes a sanitizer, and keeps it when the cloud refuses', async () => {
  const { store, card, pressPopupButton, toast, unmount } = await openLoadedHome();
  const remove = (name: string) => {
    store.deleteDevice(card(name));
    pressPopupButton(strings('common.confirmTxt'));
  };
  faults(simulated.world).set('SANITIZER_UNBIND', { code: 7, times: 1 });
  remove('Bedroom air');
  await waitUntil(() => toast() === strings('errorMessage.optError'));
  expect(store.deviceList).toHaveLength(17);
  // The card disappears even if the list can't be refreshed.
  faults(simulated.world).set('GET_LOCK_CARD_LIST', { code: 7 });
  remove('Bedroom air');
  await when(() => store.deviceList.length === 16);
  expect(store.deviceList.map(({ name }) => name)).not.toContain('Bedroom air');
  // The card of a lock that was removed on another screen disappears too.
  await unwrap(d1Locks().unbindLock(card('Studio').lockSn));
  expect(store.deviceList.map(({ name }) => name)).not.toContain('Studio');
  unmount();
});

test("opens the device when its card is pressed, or explains why the device can't be opened", async () => {
  const { store, card, navigationCalls, popup, unmount } = await openLoadedHome();
  const openCard = async (name: string, jumpType: number = detailScreen) => {
    navigationCalls.length = 0;
    await store.opener.checkIsSupportDevice(card(name), jumpType);
    return routes(navigationCalls)[0] ?? popup()?.content;
  };
  expect(await openCard('Front door')).toBe('lockDetailPage');
  expect(await openCard('Bedroom air')).toBe('sanitizerDetailPage');
  expect(await openCard('Holiday home', visitorScreen)).toBe('remoteUnlock');
  expect(await openCard('Studio', quickFeature)).toBe('createTempPwdGuide');
  expect(await openCard('Garden gate')).toBe(
    strings('cardHomePage.deviceNotConnect', { name: 'Garden gate' }),
  );
  expect(await openCard('Letter box')).toBe(
    strings('cardHomePage.deviceNotAuth', { name: 'Letter box' }),
  );

  // Loads a profile that was missing from the list.
  for (const profile of ['uiProfile', 'featuresProfile'] as const) {
    card('Villa')[profile] = null;
    navigationCalls.length = 0;
    await store.opener.checkIsSupportDevice(card('Villa'), detailScreen);
    expect(navigationCalls).toEqual([['navigate', 'lockDetailPage', { lockInfo: card('Villa') }]]);
    expect(card('Villa')[profile]).not.toBeNull();
  }
  card('Studio').featuresProfile = null;
  expect(await openCard('Studio', quickFeature)).toBe('createTempPwdGuide');
  expect(card('Studio').featuresProfile).not.toBeNull();

  // Opens only the last of two pressed cards.
  navigationCalls.length = 0;
  await Promise.all([
    store.opener.checkIsSupportDevice(card('Front door'), detailScreen),
    store.opener.checkIsSupportDevice(card('Villa'), detailScreen),
  ]);
  expect(navigationCalls).toEqual([['navigate', 'lockDetailPage', { lockInfo: card('Villa') }]]);

  // Doesn't open the lock after the user has moved to another screen.
  navigationCalls.length = 0;
  const opened = store.opener.checkIsSupportDevice(card('Front door'), detailScreen);
  runInAction(() => {
    store.isFocused = false;
  });
  await opened;
  expect(navigationCalls).toEqual([]);

  // Doesn't open a visitor's screen over the screen of another door.
  const { leave } = openDoorScreen(card('Garage'));
  await store.opener.checkIsSupportDevice(card('Front door'), visitorScreen);
  expect(navigationCalls).toEqual([]);
  leave();
  unmount();
});

test('asks for an app update when the device requires one, and offers to add a lock that does not know the phone (iOS)', async () => {
  simulated.world.phone.properties = { ...ios, appVersion: '7.1.0' };
  await simulated.restartApp();
  const { store, card, navigationCalls, popup, pressPopupButton, unmount } = await openLoadedHome();
  await store.opener.checkIsSupportDevice(card('Front door'), visitorScreen);
  expect(popup()?.content).toContain('"Front door"');
  pressPopupButton(strings('cardHomePage.updateBtnTxt'));
  await waitUntil(() => popup()?.content === strings('common.appIsNewVersionPopContent'));
  expect(navigationCalls).toEqual([]);
  const profile = { MinAppVersion: '7.2.0' } as DeviceProfile;
  jest.spyOn(cards(), 'getCachedDeviceProfile').mockResolvedValueOnce(profile);
  await store.opener.checkIsSupportDevice(card('Holiday home'), quickFeature);
  expect(popup()?.content).toBe(strings('common.appLowVersionPopContent'));

  await store.opener.checkIsSupportDevice(card('Letter box'), detailScreen);
  pressPopupButton(strings('cardHomePage.goToBind'));
  await waitUntil(() => navigationCalls.length > 0);
  expect(routes(navigationCalls)).toEqual(['bindScanQRLockGuidePage']);

  // This offer only shows on the home screen.
  runInAction(() => {
    store.isFocused = false;
  });
  await store.opener.checkIsSupportDevice(card('Letter box'), detailScreen);
  expect(popup()?.content).toBe(strings('cardHomePage.deviceNotAuth', { name: 'Letter box' }));
  unmount();
});

const noticeTypes = notifications;

test('opens the screen that a tapped notification is about, and ignores invalid notifications', async () => {
  const { store, card, screen, navigationCalls, popup, unmount } = await openLoadedHome();
  const showTopNoticePop = jest.spyOn(screen, 'showTopNoticePop').mockReturnValue();
  const dataFor = (name: string) => JSON.stringify({ deviceId: card(name).deviceId });
  /**
   * Taps the notification, then its banner. Returns the event in the banner, the opened route and its record
   * type (1: operations, 3: alarms).
   */
  const tapNotification = async (type: number | string, data?: string) => {
    showTopNoticePop.mockClear();
    navigationCalls.length = 0;
    store.notices.onNoticeClick({ type, data });
    const [notice] = showTopNoticePop.mock.lastCall ?? [];
    if (!notice) {
      return undefined;
    }
    await notice.onClick?.(notice);
    await waitUntil(() => navigationCalls.length > 0);
    const [[, route, params]] = navigationCalls as [
      [string, string, { currentRecordType?: number }],
    ];
    return [notice.content?.match(/(\w+) (Alarm|event)/)?.[1], route, params.currentRecordType];
  };

  const { THEFT_PUSH_TO_APP: theft, HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY: opened } = noticeTypes;
  expect(await tapNotification(theft, dataFor('Front door'))).toEqual([
    'theft',
    'generalLockDeviceDynamicPage',
    3,
  ]);
  expect(await tapNotification(String(opened), dataFor('Front door'))).toEqual([
    'opening',
    'generalLockDeviceDynamicPage',
    1,
  ]);
  // "Holiday home" is a Tolvin lock. Only General locks send these notifications.
  expect(await tapNotification(theft, dataFor('Holiday home'))).toBeUndefined();
  expect(await tapNotification(theft, 'no JSON')).toBeUndefined();
  expect(await tapNotification(theft)).toBeUndefined();

  // The banner appears only after the lock's features profile has loaded.
  card('Office').featuresProfile = null;
  expect(await tapNotification(theft, dataFor('Office'))).toBeUndefined();
  await store.invalidateDeviceList();
  expect(showTopNoticePop).toHaveBeenCalledTimes(1);

  // Device ID, type of the alarm, picture and time. Without the device ID, the alarm is invalid.
  const alarm = [card('Front door').deviceId, '1', 'https://media.test/alarm.jpg', '1700000000'];
  expect(await tapNotification('3', alarm.join('||'))).toEqual([
    'lingering',
    'imageViewer',
    undefined,
  ]);
  // The banner stays visible for a moment after the tap, but ignores a second tap.
  const [[notice] = []] = showTopNoticePop.mock.calls;
  await notice?.onClick?.(notice);
  expect(routes(navigationCalls)).toEqual(['imageViewer']);
  expect(await tapNotification(3, alarm.slice(1).join('||'))).toBeUndefined();

  Object.assign(card('Front door'), { showType: locks.LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN });
  expect(await tapNotification(opened, dataFor('Front door'))).toBeUndefined();
  expect(popup()?.content).toBe(
    strings('cardHomePage.deviceUserForbidden', { name: 'Front door' }),
  );
  unmount();
});

test('stays signed in after a notification about a sign-in elsewhere if the session is still valid', async () => {
  const { store, navigationCalls, unmount } = await openLoadedHome();
  const resetData = { phoneModel: 'Phone S9' };
  const notice = { type: '10', data: JSON.stringify(resetData) };
  store.notices.onNoticeClick(notice);
  await when(() => !store.isRefreshing);
  expect([navigationCalls, Config.getInstance().getNoticeData()]).toEqual([[], null]);

  await runAction(simulated.world, 'signInElsewhere', '');
  store.notices.onNoticeClick(notice);
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([['reset', ['login', { resetData }]]]);
  unmount();
});

test.each([
  // The notification has the type 1 for D1 locks, and 2 for General locks.
  ['Front door', 2, 'remoteUnlock'],
  ['Studio', 1, 'remoteUnlock'],
  ['Villa', 2, 'remoteVideoWebViewPage'],
])(
  'opens the screen for a visitor at "%s" when the notification starts the app, even if the cloud fails',
  async (name, type, page) => {
    const { card: cachedCard, unmount: closePreviousHome } = await openLoadedHome();
    const { sn, deviceId } = cachedCard(name);
    closePreviousHome();
    const { world } = simulated;
    faults(world).set('GET_LOCK_CARD_LIST', { status: 500 });
    faults(world).set('GET_REMOTE_UNLOCK_TASK', { status: 500 });
    faults(world).set('GET_USER_LIST', { status: 500, times: 1 });
    const data = type === 2 ? JSON.stringify({ deviceId }) : sn;
    Config.getInstance().setNoticeData({ type, data });
    const { navigationCalls, popup, pressPopupButton, unmount } = openHome();
    await waitUntil(() => navigationCalls.length > 0 || popup() !== undefined);
    if (popup()) {
      // Only the web page for "Villa" needs the list of lock users. The first request for that list fails.
      pressPopupButton(strings('common.retryTxt'));
      await waitUntil(() => navigationCalls.length > 0);
    }
    expect(routes(navigationCalls)).toEqual([page]);
    unmount();
  },
);

test('opens the screen for a visitor at a lock that was shared with the user a moment ago', async () => {
  const { store, card, navigationCalls, unmount } = await openLoadedHome();
  const { deviceId, sn } = card('Front door');
  const robin = simulated.world.account('13800000001', { nickName: 'Robin' });
  const shared = robin.devices.find((device) => device.cardRow(robin).sn === sn);
  robin.removeDevice(sn);
  await store.invalidateDeviceList();
  const tap = () => store.notices.onNoticeClick({ type: 2, data: JSON.stringify({ deviceId }) });
  tap();
  await when(() => !store.isRefreshing);
  expect(navigationCalls).toEqual([]);

  robin.addDevices(...(shared ? [shared] : []));
  tap();
  await waitUntil(() => navigationCalls.length > 0);
  expect(routes(navigationCalls)).toEqual(['remoteUnlock']);
  unmount();
});

test('shows an error without a retry button for a visitor at a lock that was just removed from the account', async () => {
  const { store, card, navigationCalls, popup, toast, unmount } = await openLoadedHome();
  const { deviceId, sn } = card('Villa');
  simulated.world.account('13800000001', { nickName: 'Robin' }).removeDevice(sn);
  store.notices.onNoticeClick({ type: 2, data: JSON.stringify({ deviceId }) });
  await waitUntil(() => toast() !== undefined || popup() !== undefined);
  expect([toast(), popup(), navigationCalls]).toEqual([
    strings('customThemeInfoPage.themeDeviceNotExistTitle'),
    undefined,
    [],
  ]);
  unmount();
});

test('shows popups about a visitor over other screens, and closes them for the next visitor', async () => {
  const { store, card, screen, navigationCalls, pressPopupButton, gotoAddDevicesPage, unmount } =
    await openLoadedHome();
  runInAction(() => {
    store.isFocused = false;
  });
  const { detachedWarnView } = screen.overlays;
  // This lock doesn't know the phone, so the popup offers to add the lock.
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  expect(detachedWarnView.isOpen).toBe(true);
  pressPopupButton(strings('cardHomePage.remoteUnlockRequestAdd'));
  expect(gotoAddDevicesPage).toHaveBeenCalled();
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  store.notices.onNoticeClick({ type: 1, data: card('Studio').sn });
  expect(detachedWarnView.isOpen).toBe(false);
  await waitUntil(() => routes(navigationCalls).includes('remoteUnlock'));

  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  expect(detachedWarnView.isOpen).toBe(true);
  // Signing out closes the popup too.
  clearCache();
  expect(detachedWarnView.isOpen).toBe(false);
  unmount();
});

test('shows a loading indicator over other screens while a visitor screen loads, and stops loading when the user answers another visitor', async () => {
  const { store, card, screen, navigationCalls, unmount } = await openLoadedHome();
  runInAction(() => {
    store.isFocused = false;
  });
  faults(simulated.world).set('GET_USER_LIST', { delay: 500 });
  const { deviceId } = card('Villa');
  store.notices.onNoticeClick({ type: 2, data: JSON.stringify({ deviceId }) });
  const { anyScreenLoadingView } = screen.overlays;
  await waitUntil(() => anyScreenLoadingView.isOpen);
  expect(overlayStack.hasVisibleOverlay).toBe(true);
  const { leave } = openDoorScreen(card('Garage'));
  expect(overlayStack.hasVisibleOverlay).toBe(false);
  await waitUntil(() => !anyScreenLoadingView.isOpen);
  await new Promise(setImmediate);
  expect(navigationCalls).toEqual([]);
  leave();
  unmount();
});

test('opens the screen for the next visitor at the same door after the screen for the previous one closes', async () => {
  const { store, card, navigationCalls, unmount } = await openLoadedHome();
  const ring = () => visits(simulated.world).ring(card('Garage').sn);
  const { leave } = openDoorScreen(card('Garage'), ring().tid);
  ring();
  // Makes the app check for visitors.
  store.onAppStateChanged();
  leave();
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Garage') })],
  ]);
  unmount();
});

test('ignores a second request of a lock whose visitor the user has already seen', async () => {
  const { card, navigationCalls, unmount } = await openLoadedHome();
  const ring = (door: string) => visits(simulated.world).ring(card(door).sn);
  const fetchVisitors = () => unwrap(generalLocks().getCurrentRemoteUnlockTask());
  const { leave } = openDoorScreen(card('Garage'), ring('Garage').tid);
  const seen = await fetchVisitors();
  ring('Front door');
  // The cloud lists two requests of the garage. Only the first one counts, and the user has already seen it.
  const data = [
    ...seen,
    ...seen.map((task) => ({ ...task, tid: 'second' })),
    ...(await fetchVisitors()),
  ];
  jest.spyOn(generalLocks(), 'getCurrentRemoteUnlockTask').mockResolvedValue({ data });
  leave();
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Front door') })],
  ]);
  unmount();
});

test('opens the screen for the visitor whose notification started the app, and for later visitors one at a time', async () => {
  await signIn();
  const { world } = simulated;
  const garage = serialOf('Garage');
  visits(world).ring(garage);
  Config.getInstance().setNoticeData({ type: '0', data: garage });
  const { store, card, navigationCalls, popup, pressPopupButton, gotoAddDevicesPage, unmount } =
    openHome();
  await waitUntil(() => navigationCalls.length > 0);
  // `fromPage` 1: the visitor has already rung.
  expect(navigationCalls).toEqual([
    [
      'navigate',
      'remoteUnlock',
      expect.objectContaining({ lockInfo: card('Garage'), fromPage: 1 }),
    ],
  ]);
  expect(Config.getInstance().getNoticeData()).toBeNull();

  const { setCovered, leave } = openDoorScreen(card('Garage'));
  navigationCalls.length = 0;
  const fetchVisitors = jest.spyOn(generalLocks(), 'getCurrentRemoteUnlockTask');
  const stepsAfterCheck = async () => {
    store.onAppStateChanged();
    await fetchVisitors.mock.results.at(-1)?.value;
    await new Promise(setImmediate);
    return navigationCalls;
  };
  // While another screen covers the garage's screen, the visitor there isn't shown a second time.
  setCovered(true);
  expect(await stepsAfterCheck()).toEqual([]);
  // While the garage's screen is visible, other visitors have to wait.
  setCovered(false);
  visits(world).ring(card('Front door').sn);
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  expect([await stepsAfterCheck(), popup()]).toEqual([[], undefined]);
  leave();
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([
    ['navigate', 'remoteUnlock', expect.objectContaining({ lockInfo: card('Front door') })],
  ]);
  store.notices.onNoticeClick({ type: 0, data: card('Letter box').sn });
  await waitUntil(() => popup() !== undefined);
  pressPopupButton(strings('cardHomePage.remoteUnlockRequestAdd'));
  expect(gotoAddDevicesPage).toHaveBeenCalled();

  // Some phones deliver the type as a string.
  const { deviceId } = card('Front door');
  store.notices.onNoticeClick({ type: '2', data: JSON.stringify({ deviceId }) });
  await waitUntil(() => routes(navigationCalls).includes('remoteUnlock'));
  unmount();
});
