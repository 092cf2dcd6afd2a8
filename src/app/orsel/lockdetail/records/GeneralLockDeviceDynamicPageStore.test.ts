import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { RecordType } from '@orsel/generallock/records/DeviceDynamicRecord';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { GeneralLockDeviceDynamicPageStore } from './GeneralLockDeviceDynamicPageStore';

const simulated = simulatedWorld();

afterEach(clearCache);

async function open() {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const store = new GeneralLockDeviceDynamicPageStore({ lockInfo, hasUnreadWarning: true });
  const { unmount } = openStore(store);
  const { operateRecords: list } = store;
  const untilLoaded = () => when(() => list.state === 'idle' || list.state === 'ended');
  await untilLoaded();
  return { generalLock, store, list, untilLoaded, close: unmount };
}

test('loads each existing record exactly once while new ones arrive', async () => {
  const { generalLock, list, untilLoaded, close } = await open();
  const known = generalLock.operateRecords.map(({ id }) => id);
  while (list.state !== 'ended') {
    // 1: the door was closed.
    generalLock.addRecord(1, {});
    list.loadMore();
    await untilLoaded();
  }
  expect(list.rows.map(({ id }) => id)).toEqual(known);
  close();
});

test('adds new records to the open lists, and marks the alarm tab when a new alarm arrives', async () => {
  const { generalLock, store, list, close } = await open();
  await when(() => store.warningRecords.state === 'idle');
  expect(store.showUnreadMark).toBe(true);
  store.changeRecordType(RecordType.ALARM);
  expect(store.showUnreadMark).toBe(false);
  store.changeRecordType(RecordType.OPERATE);

  const push = () =>
    AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, {
      type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS,
      deviceId: generalLock.deviceId,
    });
  const [before] = list.rows;
  generalLock.addRecord(1, {});
  // 11: somebody lingers at the door.
  const alarm = generalLock.addWarning({ alarmType: 11, importanceLevel: 3 });
  push();
  await when(() => list.rows[0]?.id !== before?.id && store.showUnreadMark);

  // A picture that is uploaded later doesn't count as a new alarm.
  store.changeRecordType(RecordType.ALARM);
  store.changeRecordType(RecordType.OPERATE);
  alarm.alarmUrl = 'https://any.test/visitor.jpg';
  push();
  await when(() => store.warningRecords.rows[0]?.imageUrl === alarm.alarmUrl);
  expect(store.showUnreadMark).toBe(false);

  // A tap on a notification refreshes the lists too.
  const next = generalLock.addWarning({ alarmType: 11, importanceLevel: 3 });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, {
    type: notifications.HOME_NOTIFY_TYPE_PRY_NOTIFY,
  });
  await when(() => store.warningRecords.rows[0]?.id === next.id);
  close();
});

test('shows only the selected day until the user pulls to refresh', async () => {
  const { list, untilLoaded, close } = await open();
  const dayOf = (seconds: number) => new Date(seconds * 1000).toDateString();
  const days = () => new Set(list.rows.map(({ time }) => dayOf(time)));
  expect(days().size).toBeGreaterThan(1);

  // The response to this request must not appear under the selected day.
  list.loadMore();
  const [, secondDay] = days();
  const fault = { code: 7, times: 1 };
  faults(simulated.world).set('GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE', fault);
  list.showDay(new Date(`${secondDay} 12:00`));
  await untilLoaded();
  expect([...days()]).toEqual([]);
  list.retry();
  await untilLoaded();
  expect([...days()]).toEqual([secondDay]);

  list.refresh();
  await untilLoaded();
  expect(days().size).toBeGreaterThan(1);
  close();
});
