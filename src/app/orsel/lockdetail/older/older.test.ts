import type { Container } from '@orsel/devices/profiles/UIProfile';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { raiseAlarm } from '@simulator/devices/general/atDoor';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { LockDeviceDetailPageStore } from './LockDeviceDetailPageStore';
import { olderContainers } from './olderContainers';

const simulated = simulatedWorld();

afterEach(clearCache);

test('shows an unread alarm among the records until the user has read it', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const card = await signInAndLoadCard(user, generalLock.deviceId);
  /** 1: operation, 3: alarm. */
  const recordTypes = () =>
    store.unLockLastInfo?.map((row) => 'recordType' in row && row.recordType);
  const store = new LockDeviceDetailPageStore(card);
  const { unmount } = openStore(store);
  await when(() => store.unLockLastInfo !== undefined && !store.isRefreshing);
  // 1: wrong fingerprints.
  raiseAlarm(generalLock, 1);
  store.onRefreshHandle();
  await when(() => recordTypes()?.[0] === 3);
  expect([recordTypes(), store.showWarningRecordMask]).toEqual([[3, 1], true]);

  // Loading the first page of alarms marks them as read.
  await generalLocks().getWarningRecord(card, 1, 20);
  store.onRefreshHandle();
  await when(() => !store.showWarningRecordMask);
  expect(recordTypes()).toEqual([1, 1]);
  unmount();
});

test('gives all containers with the same category the data of the last one', () => {
  const containers: Container[] = [
    { Category: 'AdsContainer', size: 'LARGE' },
    { Category: 'OtpContainer', Icon: 'first', size: 'LARGE' },
    { Category: 'UserManageContainer', Icon: 'users' },
    { Category: 'OtpContainer', Icon: 'last' },
    { Category: 'LogContainer' },
  ];
  // The last one has no size, so the size of the first one applies.
  const otp = { Category: 'OtpContainer', Icon: 'last', size: 'LARGE' };
  // This screen doesn't support ads. Tiles without a size get the default size of their category.
  expect(olderContainers(containers)).toEqual([
    otp,
    { Category: 'UserManageContainer', Icon: 'users', size: 'MIDDLE' },
    otp,
    { Category: 'LogContainer', size: undefined },
  ]);
});
