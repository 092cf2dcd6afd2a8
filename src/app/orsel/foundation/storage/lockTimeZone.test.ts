import { setWorld } from '@platform/simulated/world';
import {
  leadOfLock,
  likelyLeadOfLock,
  noteBesideLock,
  noteClockOfLock,
  noteWhereabouts,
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
    await noteWhereabouts();
    // Nobody is kept out by a guess.
    expect(await leadOfLock('OTHER')).toBe(0);
    return [(await likelyLeadOfLock('KNOWN')) / HOUR, (await likelyLeadOfLock('OTHER')) / HOUR];
  };
  expect(await use(0, 8)).toEqual([0, 0]);
  noteBesideLock('KNOWN');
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
  noteBesideLock('LOCK');
  goTo(0);
  for (const month of [0, 6]) {
    jest.useFakeTimers({ now: new Date(2027, month, 10), doNotFake: ['nextTick'] });
    expect(await leadOfLock('LOCK')).toBe(HOUR);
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
  noteClockOfLock('LOCK', Date.now() - HOUR - 5 * 60_000);
  noteClockOfLock('LOCK', new Date(2019, 0, 1).getTime());
  expect(await leadOfLock('LOCK')).toBe(-HOUR);
  inMonth(0);
  expect(await leadOfLock('LOCK')).toBe(0);
  jest.useRealTimers();
});
