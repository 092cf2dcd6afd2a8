import { clearCache } from '@orsel/foundation/session/clearCache';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { folders } from '@platform/files';
import { faults } from '@simulator/cloud/Faults';
import { raiseAlarm } from '@simulator/devices/general/atDoor';
import { storedObjects } from '@simulator/net/uploads';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from '../GeneralLocalManagerController';

const simulated = simulatedWorld();

afterEach(clearCache);

const setUp = (model?: string) => signInWithLock(simulated.world, model);

test('loads operation records by page and by day', async () => {
  const { generalLock, card } = await setUp();
  const pageSize = Math.ceil(generalLock.operateRecords.length / 3);
  const pages = await Promise.all(
    [1, 2, 3].map((page) => unwrap(generalLocks().getOperateRecord(card, page, pageSize))),
  );
  const all = pages.flat();
  expect(all).toHaveLength(generalLock.operateRecords.length);
  expect(new Set(all.map(({ md5Value }) => md5Value)).size).toBe(all.length);

  const day = all[0]?.time ?? 0;
  const recordsOfDay = await unwrap(generalLocks().getOperateRecordByDate(card, day, 1, 20));
  const dateOf = (time: number) => new Date(time * 1000).toDateString();
  expect(recordsOfDay).toEqual(all.filter(({ time }) => dateOf(time) === dateOf(day)));
});

test('reports alarms as new until the user has opened the list', async () => {
  const { generalLock, card } = await setUp();
  const unread = async () => {
    const [{ showMark }, { showMask }] = await Promise.all([
      unwrap(generalLocks().getLastRecord(card)),
      unwrap(generalLocks().hasNewWarningRecord(card, 1, 1)),
    ]);
    return [showMark, showMask];
  };
  expect(await unread()).toEqual([true, true]);
  await unwrap(generalLocks().getWarningRecord(card, 1, 20));
  expect(await unread()).toEqual([false, false]);
  raiseAlarm(generalLock, 5);
  expect(await unread()).toEqual([true, true]);
  const { allRecord } = await unwrap(generalLocks().getLastRecord(card));
  expect(allRecord).toMatchObject([{ alarmType: 5 }, { recordType: 1 }, { recordType: 1 }]);
});

test('shows the names of key holders in the records of BJ6 locks', async () => {
  const { generalLock, card, user } = await setUp('H1R');
  // Robin, the lock user 1, opened the door with a building key.
  generalLock.addRecord(0, { keyType: 8, optType: 0, authType: 1, masterUid: 'C7', identityId: 1 });
  const newest = unwrap(generalLocks().getOperateRecord(card, 1, 1));
  expect(await newest).toMatchObject([{ name: 'Robin' }]);

  // The names must not stay cached for the next user.
  clearCache();
  await setCurrentUser(user);
  faults(simulated.world).set('GET_USER_LIST', { code: 1 });
  const { hasMissingNames } = await unwrap(generalLocks().getLastRecord(card));
  expect(hasMissingNames).toBe(true);
});

test('adds a picture from a video to the record of the video', async () => {
  const { generalLock, card } = await setUp();
  const [{ id = 0, ctime = 0 } = {}] = await unwrap(generalLocks().getCaptureRecord(card, 1, 1));
  const filepath = `${folders.caches}/1.jpg`;
  simulated.world.phone.files.write(filepath, Buffer.from('picture'));
  const { deviceId } = card;
  await unwrap(generalLocks().uploadSnapshotFromVideo({ type: 1, deviceId, id, ctime, filepath }));
  expect(generalLock.captureRecords[0]?.imageUrl).toContain('1.jpg');
  expect([...storedObjects(simulated.world).values()]).toEqual([Buffer.from('picture')]);
});
