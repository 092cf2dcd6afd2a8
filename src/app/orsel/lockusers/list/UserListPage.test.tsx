/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { fetchAppUser } from '@orsel/framework/lock/appUser';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { UserListPage } from './UserListPage';
import { UserListPageStore } from './UserListPageStore';

const simulated = simulatedWorld();
const pendingLabel = strings('lockUserListPage.addUserWaitingTitle');

test('shows an invited user as pending until the lock has added them', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const locks = generalLocks();
  const invite = locks.remoteAddGeneralLockUserPhoneNumber(
    '13900000002',
    '86',
    lockInfo,
    '李雷',
    '246810',
  );
  await unwrap(invite);
  // The lock goes offline before it adds the user, so the invitation stays pending.
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };

  const { press, waitForText } = openScreen(UserListPage, { lockInfo });
  await waitForText(pendingLabel);
  // Opens and closes a popup that explains the pending invitation.
  await press(/^李雷（\+86-13900000002）/);
  await press(strings('common.confirmTxt'));
  generalLock.synchronise();
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
  await waitForText('李雷');

  // A failed refresh keeps the list.
  const cloudFaults = faults(simulated.world);
  cloudFaults.set('GET_USER_LIST', { status: 500, times: 1 });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
  await waitUntil(() => !cloudFaults.get('GET_USER_LIST'));
  await waitForText('李雷');
});

test("shows cached users if the list can't be loaded", async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  // Fills the cache.
  await fetchAppUser(lockInfo);
  faults(simulated.world).set('GET_USER_LIST', { status: 500 });
  const { waitForText } = openScreen(UserListPage, { lockInfo });
  await waitForText('小美');
  await waitForText(strings('errorMessage.serverApiError'));
});

test('removes deleted users when the screen is focused again', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const store = new UserListPageStore(await signInAndLoadCard(user, generalLock.deviceId));
  const { unmount } = openStore(store);
  await waitUntil(() => store.users.value?.length === 3);
  const setFocused = (isFocused: boolean) =>
    runInAction(() => {
      store.isFocused = isFocused;
    });
  setFocused(false);
  generalLock.lock.users = generalLock.lock.users.filter(({ id }) => id !== 2);
  setFocused(true);
  await waitUntil(() => store.users.value?.length === 2);
  unmount();
});

test("keeps invited users in the list when a refresh can't load them", async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const card = await signInAndLoadCard(user, generalLock.deviceId);
  const locks = generalLocks();
  const invite = locks.remoteAddGeneralLockUserPhoneNumber(
    '13900000002',
    '86',
    card,
    '李雷',
    '246810',
  );
  await unwrap(invite);
  // The lock goes offline before it adds the user, so the invitation stays pending.
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  // Fills the cache.
  await fetchAppUser(card);
  const tasksCall = 'GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE';
  const cloudFaults = faults(simulated.world);
  cloudFaults.set(tasksCall, { status: 500, times: 1 });
  const store = new UserListPageStore(card);
  const { toast } = openStore(store);
  const count = () => store.users.value?.length;
  // The first refresh shows the failure, because the cached list doesn't contain the invited users.
  await waitUntil(() => toast() === strings('errorMessage.serverApiError'));
  store.users.refreshSilently();
  await waitUntil(() => count() === 4);

  cloudFaults.set(tasksCall, { status: 500, times: 1 });
  // The new user shows that the refresh has finished.
  generalLock.people.addUser('Nina');
  store.users.refreshSilently();
  await waitUntil(() => count() === 5);
});

test('limits a D1 lock to 99 users', () => {
  const card = new CardDeviceInfoModel(simulated.world.d1Lock({ password: '246810' }).cardRow());
  const store = new UserListPageStore(card);
  const { navigationCalls, popup, unmount } = openStore(store);
  const users = Array.from({ length: 99 }, (_, uid) => ({
    uid,
    phoneNumber: '',
    nickname: '',
    role: 2,
    userAvatar: '',
  }));
  store.users.setValue(users);
  store.addUser();
  expect([navigationCalls.length, popup()?.content]).toEqual([
    0,
    strings('lockUserListPage.userCountLimitTitle'),
  ]);
  store.users.setValue(users.slice(1));
  store.addUser();
  expect(navigationCalls.map(([, route]) => route)).toEqual(['addLockUser']);
  unmount();
});
