/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { ScreenProps } from '@orsel/framework/routes';
import { CardHomePage } from '@orsel/home/CardHomePage';
import { strings } from '@orsel/i18n/strings';
import { LockDetailPage } from '@orsel/lockdetail/LockDetailPage';
import { GeneralLockDeviceDynamicPage } from '@orsel/lockdetail/records/GeneralLockDeviceDynamicPage';
import { D1UnlockRecordPage } from '@orsel/lockusers/records/D1UnlockRecordPage';
import { UnlockRecordPage } from '@orsel/lockusers/records/UnlockRecordPage';
import { ServiceOrderHistoryPage } from '@orsel/purchase/orders/ServiceOrderHistoryPage';
import { TempPwdHistoryPage } from '@orsel/temppassword/TempPwdHistoryPage';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { simulatedWorld } from '@simulator/testing';
import type { World } from '@simulator/world/World';
import type { ComponentType } from 'react';

const simulated = simulatedWorld();

// Each function signs in and returns the parameters of a screen.

async function signInNewUser(world: World) {
  await setCurrentUser(world.signIn(world.account('13800000001')));
  return {};
}

async function signInWithGeneralLock(world: World) {
  const { generalLock, user } = createLockOwner(world);
  Object.assign(generalLock, { operateRecords: [], captureRecords: [], warningRecords: [] });
  return { lockInfo: await signInAndLoadCard(user, generalLock.deviceId) };
}

async function signInWithTolvinLock(world: World) {
  const lock = world.lock();
  lock.unlocks = [];
  const user = world.signIn(world.account('13800000001').addDevices(lock));
  return { lockInfo: await signInAndLoadCard(user, lock.cardRow().deviceId) };
}

async function signInWithD1Lock(world: World) {
  const lock = world.d1Lock({ password: '246810' });
  Object.assign(lock, { unlocks: [], alarms: [] });
  const user = world.signIn(world.account('13800000001').addDevices(lock));
  return { lockInfo: await signInAndLoadCard(user, lock.cardRow().deviceId) };
}

test.each<[Screen: unknown, text: string, (world: World) => Promise<object>]>([
  [CardHomePage, strings('cardHomePage.noDeviceTitle'), signInNewUser],
  [ServiceOrderHistoryPage, '暂无记录', signInNewUser],
  [LockDetailPage, strings('lockDetailPage.unlockRecordNoRecordTitle'), signInWithGeneralLock],
  [
    GeneralLockDeviceDynamicPage,
    strings('lockDynamicPage.noOperationRecordTitle'),
    signInWithGeneralLock,
  ],
  [TempPwdHistoryPage, '暂无临时开锁密码', signInWithGeneralLock],
  [UnlockRecordPage, '暂无记录', signInWithTolvinLock],
  [D1UnlockRecordPage, '暂无开锁记录', signInWithD1Lock],
])('%p without data shows "%s"', async (Screen, text, prepare) => {
  const params = await prepare(simulated.world);
  const { waitForText } = openScreen(Screen as ComponentType<ScreenProps>, params);
  await waitForText(text);
});
