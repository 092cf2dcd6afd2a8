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

test('a lock is where the phone was beside it, any other where the phone mostly is', async () => {
  setWorld({ id: 'journey', simulator: '' });
  const zone = jest.spyOn(Date.prototype, 'getTimezoneOffset');
  const clock = jest.spyOn(Date, 'now');
  /** The app is used on that day, so many hours ahead of UTC. Gives the lead of a known lock and of others. */
  const use = async (day: number, ahead: number) => {
    clock.mockReturnValue(Date.UTC(2027, 0, 1) + day * DAY);
    zone.mockReturnValue(-60 * ahead);
    await saveHomeTimeZone();
    // Nobody is kept out by a guess.
    expect(await lockTimeOffsetMs('OTHER')).toBe(0);
    return [
      (await estimateLockTimeOffsetMs('KNOWN')) / HOUR,
      (await estimateLockTimeOffsetMs('OTHER')) / HOUR,
    ];
  };
  expect(await use(0, 8)).toEqual([0, 0]);
  saveLockTimeZone('KNOWN');
  expect(await use(10, 8)).toEqual([0, 0]);
  expect(await use(11, 1)).toEqual([7, 7]);
  expect(await use(23, 1)).toEqual([7, 7]);
  expect(await use(25, 1)).toEqual([7, 0]);
});

/** Hours ahead of UTC, and one more from April to October. */
const goTo = (zone: number) =>
  jest.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (this: Date) {
    return -60 * (zone + Number(this.getMonth() > 2 && this.getMonth() < 10));
  });

test('a lock keeps its distance when summer time comes and goes', async () => {
  setWorld({ id: 'summer', simulator: '' });
  goTo(1);
  saveLockTimeZone('LOCK');
  goTo(0);
  for (const month of [0, 6]) {
    jest.useFakeTimers({ now: new Date(2027, month, 10), doNotFake: ['nextTick'] });
    expect(await lockTimeOffsetMs('LOCK')).toBe(HOUR);
  }
  jest.useRealTimers();
});

test('a lock that has told its clock knows no summer time', async () => {
  setWorld({ id: 'clock', simulator: '' });
  goTo(0);
  const inMonth = (month: number) =>
    jest.useFakeTimers({ now: new Date(2027, month, 10), doNotFake: ['nextTick'] });
  inMonth(6);
  // A few minutes are no other time zone, and a clock that nobody has set tells of none.
  saveLockClock('LOCK', Date.now() - HOUR - 5 * 60_000);
  saveLockClock('LOCK', new Date(2019, 0, 1).getTime());
  expect(await lockTimeOffsetMs('LOCK')).toBe(-HOUR);
  inMonth(0);
  expect(await lockTimeOffsetMs('LOCK')).toBe(0);
  jest.useRealTimers();
});
