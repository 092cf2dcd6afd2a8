import { Config } from '@orsel/foundation/session/Config';
import { BleMessageController, managedLock } from '@orsel/lockchannel/BleMessageController';
import { LockDateTime } from '@orsel/lockchannel/records/LockDateTime';
import { LockSysConfig } from '@orsel/lockchannel/records/LockSysConfig';
import { toShownLogs } from '../manage/lockLogs';
import { unlockIsAllowed } from './unlockIsAllowed';
import { toImageViewerParams, toVideoViewerParams } from './viewerRecords';

// An unlock period, which limits the user only if `enabled` is 1. `repeatDays` has one bit per day, starting
// with Monday. `repeatType` 1: only on these days. `timeType` 1: only between `startTime` and `endTime`.
const always = {
  enabled: 1,
  timeType: 0,
  startTime: '00:00',
  endTime: '23:59',
  repeatType: 0,
  repeatDays: 127,
  effectiveTime: 0,
  expireTime: 0,
};

const saturday = new Date(2024, 5, 15, 17, 59, 30);
const now = Math.floor(saturday.getTime() / 1000);
const daytime = { timeType: 1, startTime: '08:00', endTime: '18:00' };

test.each<[object, boolean, offsetMs?: number]>([
  [{}, true],
  [{ enabled: 0, expireTime: 1 }, true],
  [{ expireTime: now }, false],
  [{ expireTime: now + 1 }, true],
  [{ effectiveTime: now + 1 }, false],
  [{ effectiveTime: now, expireTime: now + 1 }, true],
  [{ repeatType: 1, repeatDays: 0b0011111 }, false],
  [{ repeatType: 1, repeatDays: 0b0100000 }, true],
  [daytime, true],
  [{ ...daytime, endTime: '17:59' }, false],
  [{ ...daytime, startTime: '18:00', endTime: '23:00' }, false],
  // A period that spans midnight never matches.
  [{ ...daytime, startTime: '17:00', endTime: '06:00' }, false],
  // The local time of the lock counts, not that of the phone.
  [daytime, false, 60_000],
  [{ repeatType: 1, repeatDays: 0b1000000 }, true, 7 * 3_600_000],
  // `expireTime` doesn't depend on the lock's time zone.
  [{ expireTime: now + 1 }, true, 7 * 3_600_000],
])(
  'checks on a Saturday at 17:59 whether %j allows unlocking: %p',
  (period, isAllowed, offsetMs = 0) => {
    jest.useFakeTimers({ now: saturday });
    expect(unlockIsAllowed({ extData: { ...always, ...period } }, offsetMs)).toBe(isAllowed);
    jest.useRealTimers();
  },
);

test('passes only displayable records to the viewers, starting with the pressed one', () => {
  const record = { name: 'Unlocked', time: 7 };
  const records = [
    { ...record, imageUrl: 'a' },
    { ...record, imageUrl: 'b', loadError: true },
    record,
    { ...record, imageUrl: 'c', videoUrl: 'd' },
  ];
  const images = toImageViewerParams(records, 'c');
  expect(images.imageDatas.map(({ imageUrl, time }) => [imageUrl, time])).toEqual([
    ['a', 7000],
    ['c', 7000],
  ]);
  expect([images.currentIndex, toImageViewerParams(records, 'b').currentIndex]).toEqual([1, 0]);
  // The video viewer also shows pictures that failed to load. Record 2 has no media, so the viewer starts
  // with the first record.
  expect([3, 2].map((index) => toVideoViewerParams(records, index).currentIndex)).toEqual([2, 0]);
  expect(toImageViewerParams()).toEqual({ imageDatas: [], currentIndex: 0 });
});

test("shows the log of a lock in the lock's time zone, with the portraits of its users", () => {
  const lock = new LockSysConfig();
  // Five hours behind UTC.
  lock.timeZone = new LockDateTime(0, -5);
  managedLock().lockInfo = lock;
  Config.getInstance().setServerLockUser([{ id: 1, portrait: 'robin.jpg', currentUser: true }]);
  const log = { unlockEventID: 1, time: 6 * 3_600_000, keyId: '', keyDisplayName: '' };
  expect(
    toShownLogs([
      { ...log, userId: 1 },
      { ...log, userId: 2 },
    ]),
  ).toEqual([
    { ...log, userId: 1, time: 3_600_000, portrait: 'robin.jpg', currentUser: true },
    { ...log, userId: 2, time: 3_600_000 },
  ]);
  // Resets `managedLock()`.
  BleMessageController.setInstanceNull();
});
