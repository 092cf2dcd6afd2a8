import { setWorld } from '@platform/simulated/world';
import {
  estimateLockTimeOffsetMs,
  lockTimeOffsetMs,
  saveHomeTimeZone,
  saveLockClock,
  saveLockTimeZone,
} from './lockTimeZone';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

test('uses the time zone of the last visit to a lock, or the home time zone for other locks', async () => {
  // Each simulated world has its own storage.
  setWorld({ id: 'journey', simulator: '' });
  const zone = jest.spyOn(Date.prototype, 'getTimezoneOffset');
  const clock = jest.spyOn(Date, 'now');
  /**
   * Opens the app in a time zone. Returns the estimated number of hours by which the local times of the locks
   * KNOWN and OTHER are ahead of the phone's.
   */
  const openApp = async (day: number, utcOffset: number) => {
    clock.mockReturnValue(Date.UTC(2027, 0, 1) + day * DAY);
    zone.mockReturnValue(-60 * utcOffset);
    await saveHomeTimeZone();
    // `lockTimeOffsetMs` never assumes the home time zone, because a wrong guess could lock the user out.
    expect(await lockTimeOffsetMs('OTHER')).toBe(0);
    return [
      (await estimateLockTimeOffsetMs('KNOWN')) / HOUR,
      (await estimateLockTimeOffsetMs('OTHER')) / HOUR,
    ];
  };
  expect(await openApp(0, 8)).toEqual([0, 0]);
  saveLockTimeZone('KNOWN');
  expect(await openApp(10, 8)).toEqual([0, 0]);
  // The user travels to another time zone. After two weeks, it becomes the home time zone.
  expect(await openApp(11, 1)).toEqual([7, 7]);
  expect(await openApp(23, 1)).toEqual([7, 7]);
  expect(await openApp(25, 1)).toEqual([7, 0]);
});

/** Moves the phone to a time zone, with daylight saving time from April to October. */
const moveTo = (utcOffset: number) =>
  jest.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (this: Date) {
    return -60 * (utcOffset + Number(this.getMonth() > 2 && this.getMonth() < 10));
  });

test('keeps the offset when daylight saving time begins and ends', async () => {
  setWorld({ id: 'summer', simulator: '' });
  moveTo(1);
  saveLockTimeZone('LOCK');
  moveTo(0);
  for (const month of [0, 6]) {
    jest.useFakeTimers({ now: new Date(2027, month, 10), doNotFake: ['nextTick'] });
    expect(await lockTimeOffsetMs('LOCK')).toBe(HOUR);
  }
  jest.useRealTimers();
});

test('ignores daylight saving time for a lock that has reported its clock', async () => {
  setWorld({ id: 'clock', simulator: '' });
  moveTo(0);
  const setMonth = (month: number) =>
    jest.useFakeTimers({ now: new Date(2027, month, 10), doNotFake: ['nextTick'] });
  setMonth(6);
  // The lock shows standard time, so it is one hour behind in July. It is also five minutes slow, which is
  // ignored.
  saveLockClock('LOCK', Date.now() - HOUR - 5 * 60_000);
  // Ignored too: this clock was never set.
  saveLockClock('LOCK', new Date(2019, 0, 1).getTime());
  expect(await lockTimeOffsetMs('LOCK')).toBe(-HOUR);
  setMonth(0);
  expect(await lockTimeOffsetMs('LOCK')).toBe(0);
  jest.useRealTimers();
});
