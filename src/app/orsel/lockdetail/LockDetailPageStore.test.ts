import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { FeatureCode } from '@orsel/devices/profiles/FeaturesProfile';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { moveDoor } from '@simulator/devices/general/atDoor';
import type { GeneralLock } from '@simulator/devices/general/GeneralLock';
import { flagBits } from '@simulator/devices/lock/usersAndKeys';
import { android } from '@simulator/phone/phoneModels';
import { simulatedWorld } from '@simulator/testing';
import type { World } from '@simulator/world/World';
import { runInAction, when } from 'mobx';
import { LockDetailPageStore } from './LockDetailPageStore';
import { GeneralLockDeviceDynamicPageStore } from './records/GeneralLockDeviceDynamicPageStore';

const { CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;
const simulated = simulatedWorld();

let unmountCallbacks: (() => void)[] = [];

afterEach(() => {
  for (const unmount of unmountCallbacks) {
    unmount();
  }
  unmountCallbacks = [];
  clearCache();
});

function openCard(card: CardDeviceInfoModel) {
  const store = new LockDetailPageStore(card);
  // Runs the store's timers 100 times faster.
  const after = store.runAfter.bind(store);
  jest.spyOn(store, 'runAfter').mockImplementation((time, work) => after(time / 100, work));
  const prompts = { renderPowerSavePop: jest.fn(), renderUserSetPwdPop: jest.fn() };
  const screen = openStore(store, prompts);
  unmountCallbacks.push(screen.unmount);
  return { store, ...prompts, ...screen };
}

async function open(model?: string) {
  const { generalLock, account, user } = createLockOwner(simulated.world, model);
  const card = await signInAndLoadCard(user, generalLock.deviceId);
  return { generalLock, account, user, card, ...openCard(card) };
}

const GET_STATUS = 'GENERAL_LOCK_GET_LOCK_STATUS';

/** Returns the names of all requests during the next three polls of the lock's status. */
async function requestsWhilePolling({ events }: World) {
  const all = () => events.all('call').map(({ title }) => title);
  const before = all().length;
  const calls = () => all().slice(before);
  await waitUntil(() => calls().filter((call) => call === GET_STATUS).length >= 3);
  return [...new Set(calls())];
}

test("polls only the lock's status until something happens at the lock", async () => {
  const { world } = simulated;
  const { generalLock, store } = await open();
  await when(() => store.unLockLastInfo !== undefined && store.userListArray !== undefined);
  // Waits for the requests that opening the screen has caused.
  await requestsWhilePolling(world);
  expect(await requestsWhilePolling(world)).toEqual([GET_STATUS]);

  const before = store.unLockLastInfo;
  // Opens the door, which changes `door` to 2.
  moveDoor(generalLock, true);
  await when(() => store.deviceStatus.door === 2 && store.unLockLastInfo !== before);
  await requestsWhilePolling(world);
  expect(await requestsWhilePolling(world)).toEqual([GET_STATUS]);
});

test('follows passage mode until the lock has turned it off', async () => {
  const { world } = simulated;
  const { generalLock, store } = await open();
  const { u_time = 0 } = generalLock.params.lock;
  generalLock.params = { app: { u_time, s_alwaysOpen: 0 }, lock: { u_time, s_alwaysOpen: 1 } };
  store.getLockStatus();
  await when(() => store.deviceStatus.s_alwaysOpen === CLOSING);
  await requestsWhilePolling(world);
  generalLock.params.lock = { u_time: u_time + 1, s_alwaysOpen: 0 };
  await when(() => store.deviceStatus.s_alwaysOpen === 0);
});

test('retries failed requests silently until they succeed', async () => {
  const { world } = simulated;
  const reminders = 'GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS';
  const otherCalls = ['GET_USER_LIST', 'GENERAL_LOCK_GET_OPERATE_RECORD', 'GET_LOCK_HOME_DETAIL'];
  for (const call of [...otherCalls, reminders]) {
    faults(world).set(call, { status: 500, times: 1 });
  }
  const { store, toast } = await open();
  await when(() => store.haveRecordsFailed);
  const requests = () => world.events.all('call').filter(({ title }) => title === reminders);
  await waitUntil(() => store.activeTime !== undefined && requests().length === 2);
  expect(toast()).toBeUndefined();
  await when(() => store.userListArray !== undefined && store.unLockLastInfo !== undefined);
  expect([store.haveRecordsFailed, store.lockInfo.appUserRole]).toEqual([false, 1]);

  // The time of the last update disappears shortly after opening. It returns while polling fails, but only
  // pull-to-refresh shows the error.
  faults(world).set(GET_STATUS, { status: 500 });
  await when(() => !store.showLockActiveTime);
  await when(() => store.showLockActiveTime);
  expect(toast()).toBeUndefined();
  store.onRefreshHandle();
  await waitUntil(() => toast() === strings('errorMessage.serverApiError'));
});

test('reloads the lock after a push message, and when the app returns to the foreground', async () => {
  const { world } = simulated;
  const offerVersion = (newVersion: string) =>
    faults(world).set('CHECK_DEVICE_NEW_VERSION', { code: 0, data: { newVersion } });
  offerVersion('');
  const { generalLock, store } = await open();
  await when(() => store.userListArray !== undefined);
  const count = store.userListArray?.length ?? 0;
  expect(store.deviceUpgradeInfo).toBeUndefined();

  generalLock.people.addUser('Nina');
  offerVersion('1.31.0');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, {
    type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS,
    deviceId: generalLock.deviceId,
  });
  await waitUntil(() => store.userListArray?.length === count + 1 && !!store.deviceUpgradeInfo);

  for (const appState of ['background', 'active'] as const) {
    generalLock.people.addUser(appState);
    offerVersion('');
    world.phone.appState = appState;
    await waitUntil(() => store.appCurrentState === appState);
  }
  await waitUntil(() => store.userListArray?.length === count + 3 && !store.deviceUpgradeInfo);
});

test('updates the status of a D1 lock when the door opens, and when it locks again', async () => {
  const { world } = simulated;
  const lock = world.d1Lock({ password: '246810' });
  const user = world.signIn(world.account('13800000001').addDevices(lock));
  const { store } = openCard(await signInAndLoadCard(user, lock.cardRow().deviceId ?? ''));
  await when(() => store.unLockLastInfo !== undefined && store.userListArray !== undefined);
  const row = lock.cardRow();
  const state = { ...row.extData, online: false, door: 2, batteryValue: 12 };
  const cardRow = jest.spyOn(lock, 'cardRow').mockReturnValue({ ...row, extData: state });
  lock.open({ type: 1, displayName: '' });
  await waitUntil(() => store.deviceStatus.door === 2);
  expect(store.deviceStatus).toMatchObject({ online: 0, batteryValue: 12 });
  // This makes no record.
  cardRow.mockReturnValue(row);
  await waitUntil(() => store.deviceStatus.door === 1);
});

test('reloads the time of the last contact when the network returns', async () => {
  faults(simulated.world).set('GET_LOCK_HOME_DETAIL', { code: 7, times: 1 });
  const { store } = await open();
  await when(() => store.userListArray !== undefined);
  expect(store.activeTime).toBeUndefined();
  for (const isNetwork of [false, true]) {
    runInAction(() => {
      store.isNetwork = isNetwork;
    });
  }
  await when(() => store.activeTime !== undefined);
});

test('retries a failed request for the name of the user who opened the door', async () => {
  const { generalLock, account, user } = createLockOwner(simulated.world, 'H1R');
  // 0: the door was opened. The record contains the ID of the user, but no name.
  generalLock.addRecord(0, { keyType: 8, optType: 0, authType: 1, masterUid: 'C7', identityId: 1 });
  // Without the response to this call, the app can't look up the name.
  const call = 'GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE';
  faults(simulated.world).set(call, { code: 7, times: 1 });
  const { store } = openCard(await signInAndLoadCard(user, generalLock.deviceId));
  const name = () => {
    const [record] = store.unLockLastInfo ?? [];
    return record && 'name' in record ? record.name : undefined;
  };
  await waitUntil(() => name() !== undefined);
  expect(name()).not.toBe(account.nickName);
  await waitUntil(() => name() === account.nickName);
});

test('opens the record list with the records that this screen has already loaded', async () => {
  const { card, store } = await open();
  await when(() => store.unLockLastInfo !== undefined);
  simulated.world.phone.online = false;
  const records = new GeneralLockDeviceDynamicPageStore({ lockInfo: card });
  unmountCallbacks.push(openStore(records).unmount);
  await when(() => records.operateRecords.rows.length > 0);
});

test('shows the known reminders at once when the screen opens again, to prevent a layout shift', async () => {
  const { world } = simulated;
  const laterReminder = { type: 1, category: 1, spec: 1, specId: 's', orderId: 'late', begin: 100 };
  const data = [{ ...laterReminder, orderId: 'early', begin: 50 }, laterReminder];
  faults(world).set('GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS', { code: 0, data });
  const { generalLock, user, store, unmount } = await open();
  await when(() => store.reminders.visible.length === 2 && !store.deviceStatus.isPlaceholder);
  const [first] = store.reminders.visible;
  store.reminders.close(first ?? laterReminder);
  unmount();
  const next = new LockDetailPageStore(await signInAndLoadCard(user, generalLock.deviceId));
  expect(next.reminders.visible).toEqual([laterReminder]);
  expect([next.lastUpdate, typeof next.lastUpdate]).toEqual([store.lastUpdate, 'number']);
});

test("uses the cached rotation of the camera's pictures until the lock's status arrives", async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  globalSettingDao.setDeviceConfigInfo(generalLock.deviceId, { snapRotation: 90 });
  faults(simulated.world).set(GET_STATUS, { silent: true });
  const { store } = openCard(await signInAndLoadCard(user, generalLock.deviceId));
  await when(() => store.configInfo !== undefined);
  expect(store.configInfo).toEqual({ snapRotation: 90 });
});

test.each(['General', 'D1'])(
  'closes the screen of a %s lock when the user has lost access to the lock',
  async (family) => {
    const { world } = simulated;
    const account = world.account('13800000001');
    const lock =
      family === 'D1' ? world.d1Lock({ password: '246810' }) : createLockOwner(world).generalLock;
    const user = world.signIn(family === 'D1' ? account.addDevices(lock) : account);
    const { deviceId = '', sn = '' } = lock.cardRow(account);
    const { store, popup, pressPopupButton, navigationCalls } = openCard(
      await signInAndLoadCard(user, deviceId),
    );
    await when(() => store.userListArray !== undefined);
    account.removeDevice(sn);
    const refreshed = jest.fn();
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, refreshed);
    store.onRefreshHandle();
    await waitUntil(() => popup() !== undefined);
    const content = strings('lockDetailPage.deviceUnbindTitle');
    expect(popup()).toMatchObject({ content, cancelable: false });
    expect(refreshed).toHaveBeenCalledTimes(1);
    pressPopupButton(strings('common.confirmTxt'));
    expect(navigationCalls).toEqual([['goBack']]);
  },
);

test("shows at once that a switch is changing, and refuses changes outside the user's unlock period", async () => {
  const { store, generalLock, popup, pressPopupButton } = await open();
  const childLock = { Code: 'ChildLock' } as const;
  generalLock.status = { ...generalLock.status, onlineV2: 1 };
  store.getLockStatus();
  await when(() => store.userListArray !== undefined && store.deviceStatus.onlineV2 === 1);
  faults(simulated.world).set(GET_STATUS, { silent: true });
  await store.switchFeaturesMode(childLock);
  pressPopupButton(strings('common.confirmTxt'));
  // 2: being turned on
  await when(() => store.deviceStatus.m_child === 2);
  expect(popup()?.content).toBe(strings('lockDetailPage.childLockOpenTip'));
  pressPopupButton(strings('common.IKnowTxt'));

  // The user is no longer an administrator, so the unlock period applies.
  store.lockInfo.appUserRole = 0;
  const expiredPeriod = { enabled: 1, effectiveTime: 1, expireTime: 2 };
  generalLock.unlockPeriods.set(1, { status: 1, extData: expiredPeriod });
  await store.switchFeaturesMode(childLock);
  expect(popup()?.content).toBe(strings('lockDetailPage.unlock_period_limited_error_title'));

  // The app also refuses changes while the unlock period is unknown.
  pressPopupButton(strings('common.confirmTxt'));
  generalLock.unlockPeriods.clear();
  faults(simulated.world).set('GET_USER_UNLOCK_PERIOD', { status: 500 });
  await store.switchFeaturesMode(childLock);
  expect(popup()?.content).toBe(strings('lockDetailPage.unlock_period_limited_error_title'));
});

test('reminds a user without a password only once while the screen is open', async () => {
  const { generalLock, user } = createLockOwner(simulated.world, 'W7');
  const card = await signInAndLoadCard(user, generalLock.deviceId);
  const robin = generalLock.people.requireUser(1);
  robin.flags &= ~flagBits.admin;
  generalLock.people.setPassword(robin, undefined);
  // The app reminds the user only while the lock can accept a password: with keep-alive and online.
  generalLock.params.lock = { ...generalLock.params.lock, r_video: 1 };
  generalLock.status = { ...generalLock.status, onlineV2: 1 };
  const { store, renderUserSetPwdPop } = openCard(card);
  await waitUntil(() => renderUserSetPwdPop.mock.calls.length > 0);
  generalLock.people.addUser('Nina');
  store.onRefreshHandle();
  await waitUntil(() => store.userListArray?.length === generalLock.lock.users.length);
  await requestsWhilePolling(simulated.world);
  expect(renderUserSetPwdPop).toHaveBeenCalledTimes(1);
});

test('explains the power-saving mode only once, and never after the user has turned the popup off', async () => {
  const enablePowerSaving = (generalLock: GeneralLock) => {
    generalLock.status = { ...generalLock.status, batteryValue: 10, onlineV2: 2 };
    generalLock.params.lock = { ...generalLock.params.lock, m_powerSave: 1 };
  };
  const { generalLock, card, store, renderPowerSavePop, unmount } = await open('W7');
  enablePowerSaving(generalLock);
  store.getLockStatus();
  await waitUntil(() => renderPowerSavePop.mock.calls.length > 0);
  generalLock.status = { ...generalLock.status, batteryValue: 9 };
  store.getLockStatus();
  await when(() => store.deviceStatus.batteryValue === 9);
  expect(renderPowerSavePop).toHaveBeenCalledTimes(1);
  unmount();

  await new UserSettingDao('13800000001').setNoShowPowerSavePopDevice(card.deviceId);
  const next = openCard(card);
  await when(() => next.store.unLockLastInfo !== undefined);
  expect(next.renderPowerSavePop).not.toHaveBeenCalled();
});

test("shows the records of a D1 lock even if its alarms can't be loaded", async () => {
  const { world } = simulated;
  const lock = world.d1Lock({ password: '246810' });
  const user = world.signIn(world.account('13800000001').addDevices(lock));
  faults(world).set('GET_LOCK_WARNING_RECORD', { code: 7 });
  const { store } = openCard(await signInAndLoadCard(user, lock.cardRow().deviceId ?? ''));
  await when(() => store.unLockLastInfo?.length === 3 && store.userListArray?.length === 1);
});

test("shows only the profile's containers for this app version, and fills incomplete rows", async () => {
  const tile: Container = { size: 'SMALL', Code: 'Otp' };
  const bleUnlockTile: Container = { size: 'SMALL', Code: 'BleUnlock' };
  const wide: Container = { size: 'LARGE', Code: 'RemoteUnlock' };
  const functions: Container = {
    Category: 'DeviceFeatureContainer',
    Functions: [{ Code: 'Otp' }, { Code: 'UserManage' }, { Code: 'ShareUser' }],
    AIFunctions: [{ Code: 'AIButler' }],
  };
  const containerCodes = (
    DeviceDetail: readonly Container[],
    deviceModel = 'Z3R',
    feature?: FeatureCode,
  ) => {
    const card = new CardDeviceInfoModel({ deviceModel, extData: { firmwareVersion: '1.0.0' } });
    card.uiProfile = { DeviceDetail };
    card.featuresProfile = feature ? [{ Code: feature }] : [];
    return new LockDetailPageStore(card).containers.map(
      ({ Category, Code, Functions }) => Functions?.map((one) => one.Code) ?? Code ?? Category,
    );
  };
  const emptyTile = 'placeHolder';
  expect(containerCodes([tile, bleUnlockTile, tile, tile, wide, tile])).toEqual([
    ...['Otp', 'BleUnlock', 'Otp', 'Otp', emptyTile, 'RemoteUnlock', 'Otp', emptyTile],
  ]);
  expect(containerCodes([tile, tile, wide])).toEqual(['Otp', 'Otp', 'RemoteUnlock']);

  simulated.world.phone.properties = { ...android, appVersion: '7.6.22' };
  await simulated.restartApp();
  const forVersions = (ShowMinAppVersion: string, ShowMaxAppVersion: string) => ({
    ...wide,
    ShowMinAppVersion,
    ShowMaxAppVersion,
  });
  expect(
    containerCodes([
      forVersions('7.6.22', ''),
      forVersions('', '7.6.22.0'),
      forVersions('7.6.3', '7.10'),
    ]),
  ).toHaveLength(3);
  expect(
    containerCodes([forVersions('7.7', ''), forVersions('', '7.6.3'), forVersions('7.6.23', '8')]),
  ).toEqual([]);

  const layout = [wide, wide, functions];
  expect(containerCodes(layout)[2]).toEqual(['Otp', 'UserManage', 'ShareUser']);
  // In this model's profile, the first two functions are wrong, so the app removes them.
  expect(containerCodes(layout, 'W52')[2]).toEqual(['ShareUser']);
  // With this feature, `AIFunctions` replaces `Functions`.
  expect(containerCodes(layout, 'W52', 'AIButler')[2]).toEqual(['AIButler']);
});
