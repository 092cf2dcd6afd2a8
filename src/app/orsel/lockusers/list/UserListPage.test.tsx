/** @jest-environment ./src/app/orsel/testing/drawing.cjs */

import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { fetchAppUser } from '@orsel/framework/lock/appUser';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { UserListPage } from './UserListPage';
import { UserListPageStore } from './UserListPageStore';

const simulated = simulatedWorld();
const waiting = strings('lockUserListPage.addUserWaitingTitle');

test('who is invited waits for the lock, and is then one of its users', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const locks = generalLocks();
  const invite = locks.remoteAddGeneralLockUserPhoneNumber(
    '13900000002',
    '86',
    lockInfo,
    '李雷',
    '246810',
  );
  await unwrap(invite);
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };

  const { press, shows } = openScreen(UserListPage, { lockInfo });
  await shows(waiting);
  await press(/^李雷（\+86-13900000002）/);
  await press(strings('common.confirmTxt'));
  generalLock.synchronise();
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
  await shows('李雷');

  // A list that can't be had anew stays.
  const cloud = faults(simulated.world);
  cloud.set('GET_USER_LIST', { status: 500, times: 1 });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
  await waitUntil(() => !cloud.get('GET_USER_LIST'));
  await shows('李雷');
});

test('the list begins with those whom the phone has just seen', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  await fetchAppUser(lockInfo);
  faults(simulated.world).set('GET_USER_LIST', { status: 500 });
  const { shows } = openScreen(UserListPage, { lockInfo });
  await shows('小美');
  // It may be old.
  await shows(strings('errorMessage.serverApiError'));
});

test('whoever comes back to the list finds nobody there who has gone', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const store = new UserListPageStore(await cardFor(user, generalLock.deviceId));
  const { close } = openStore(store);
  await waitUntil(() => store.users.value?.length === 3);
  const turn = (isInFront: boolean) =>
    runInAction(() => {
      store.isFocused = isInFront;
    });
  turn(false);
  generalLock.lock.users = generalLock.lock.users.filter(({ id }) => id !== 2);
  turn(true);
  await waitUntil(() => store.users.value?.length === 2);
  close();
});

test('whoever waits for the lock stays on the list while the cloud can not tell of them', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const card = await cardFor(user, generalLock.deviceId);
  const locks = generalLocks();
  const invite = locks.remoteAddGeneralLockUserPhoneNumber(
    '13900000002',
    '86',
    card,
    '李雷',
    '246810',
  );
  await unwrap(invite);
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  await fetchAppUser(card);
  const tasks = 'GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE';
  const cloud = faults(simulated.world);
  cloud.set(tasks, { status: 500, times: 1 });
  const store = new UserListPageStore(card);
  const { toast } = openStore(store);
  const count = () => store.users.value?.length;
  // The list began with those whom the phone has just seen, and doesn't hide that some may be missing.
  await waitUntil(() => toast() === strings('errorMessage.serverApiError'));
  store.users.refreshSilently();
  await waitUntil(() => count() === 4);

  cloud.set(tasks, { status: 500, times: 1 });
  generalLock.people.addUser('Nina');
  store.users.refreshSilently();
  await waitUntil(() => count() === 5);
});

test('a D1 lock has room for 99 users', () => {
  const card = new CardDeviceInfoModel(simulated.world.d1Lock({ password: '246810' }).cardRow());
  const store = new UserListPageStore(card);
  const { steps, popup, close } = openStore(store);
  const users = Array.from({ length: 99 }, (_, uid) => ({
    uid,
    phoneNumber: '',
    nickname: '',
    role: 2,
    userAvatar: '',
  }));
  store.users.setValue(users);
  store.addUser();
  expect([steps.length, popup()?.content]).toEqual([
    0,
    strings('lockUserListPage.userCountLimitTitle'),
  ]);
  store.users.setValue(users.slice(1));
  store.addUser();
  expect(steps.map(([, route]) => route)).toEqual(['addLockUser']);
  close();
});
