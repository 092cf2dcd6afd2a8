import { initQEV } from '@orsel/cloud/keys/keyService';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import * as databaseFile from '@platform/database';
import type { SqlDatabase } from '@platform/database.types';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import { tolvinLocks } from '../LocalManagerController';
import { d1Locks } from '../SmartLockLocalController';
import type { TempPwdRow } from './history';

const simulated = simulatedWorld();
const manager = tolvinLocks();
const diskFullError = new Error('database or disk is full');
const lockPwd = '135790';
const hour = 3_600_000;
const quarterHour = hour / 4;
/** The start time that the screen suggests: the beginning of the current quarter of an hour. */
const startTime = (hoursLater = 0) =>
  timestampToDate(Math.floor(Date.now() / quarterHour) * quarterHour + hoursLater * hour);

beforeEach(async () => {
  const { world } = simulated;
  const phoneNumber = '13800000001';
  await setCurrentUser(world.signIn(world.account(phoneNumber)));
  await initQEV({ phoneNumber, countryCode: '86' });
});
afterEach(clearCache);

function createLock(architectureType: 'Tolvin' | 'D1') {
  const { world } = simulated;
  const account = world.account('13800000001');
  if (architectureType === 'D1') {
    const lock = world.d1Lock({ password: lockPwd });
    account.addDevices(lock);
    return {
      card: { lockSn: lock.serial, architectureType },
      enterPassword: (password: string) => lock.typePassword(password),
      create: (start: string, index: number, oneTime: 0 | 1) =>
        d1Locks().generateOTPPwd(lock.serial, lockPwd, start, index, oneTime),
    };
  }
  const lock = world.lock();
  account.addDevices(lock);
  return {
    card: { lockSn: lock.serial, architectureType },
    enterPassword(password: string) {
      // The lock checks the validity period in its own time zone, which must be the phone's. The offset changes
      // if summer time begins during the test.
      lock.time.zone = -new Date(world.clock.now()).getTimezoneOffset() / 60;
      return typePassword(lock, password);
    },
    create: (start: string, index: number, oneTime: 0 | 1) =>
      manager.generateOTPPwd(lock.serial, lockPwd, start, index, oneTime),
  };
}

const history = (lockSn: string) => unwrap<TempPwdRow[]>(manager.getTempPwdHistory(lockSn));

test.each(['Tolvin', 'D1'] as const)(
  'creates a temporary %s password that works only in its validity period, and reveals it in the history',
  async (architectureType) => {
    const { card, enterPassword, create } = createLock(architectureType);
    // A reusable password (0), with the validity period at index 2: two hours.
    const { tempPwd } = await unwrap<TempPwdRow>(create(startTime(), 2, 0));
    expect([enterPassword(tempPwd), enterPassword(tempPwd), enterPassword('123456789012')]).toEqual(
      [true, true, false],
    );

    const [row] = await history(card.lockSn);
    expect(row?.tempPwd).toBe(`${tempPwd.slice(0, 2)}****${tempPwd.slice(-2)}`);
    expect(row).toMatchObject({ timeLimit: '2 小时', tempPwdType: 0, inputPwd: true });
    const reveal = (password: string) =>
      unwrap(manager.openCompletePassword(row as TempPwdRow, password, card));
    expect(await reveal(lockPwd)).toBe(tempPwd);
    expect(await reveal('000000')).not.toBe(tempPwd);

    const { tempPwd: oneTimePassword } = await unwrap<TempPwdRow>(create(startTime(), 2, 1));
    expect([enterPassword(oneTimePassword), enterPassword(oneTimePassword)]).toEqual([true, false]);

    const { tempPwd: laterPassword } = await unwrap<TempPwdRow>(create(startTime(2), 2, 0));
    expect(enterPassword(laterPassword)).toBe(false);
    simulated.world.clock.advance(2 * hour);
    expect([enterPassword(tempPwd), enterPassword(laterPassword)]).toEqual([false, true]);
  },
);

test('rejects an unsupported validity without adding it to the history', async () => {
  for (const { card, create } of [createLock('Tolvin'), createLock('D1')]) {
    await expect(unwrap(create(startTime(), -1, 0))).rejects.toThrow();
    await expect(unwrap(create('soon', 0, 0))).rejects.toThrow();
    expect(await history(card.lockSn)).toEqual([]);
  }
});

test('creates a different password each time, even if the phone has no space for the history', async () => {
  const { realm } = DBUtils;
  jest.spyOn(realm as SqlDatabase, 'run').mockRejectedValue(diskFullError);
  const d1 = createLock('D1');
  // The D1 lock gets two one-time passwords. If they were the same, it would reject the second.
  for (const { create, enterPassword } of [createLock('Tolvin'), d1, d1]) {
    const { tempPwd } = await unwrap<TempPwdRow>(create(startTime(), 0, 1));
    expect(enterPassword(tempPwd)).toBe(true);
  }
  await DBUtils.closeAllHelper();
  // Also works without an open database.
  const { create, enterPassword } = createLock('D1');
  expect(enterPassword((await unwrap<TempPwdRow>(create(startTime(), 0, 0))).tempPwd)).toBe(true);
});

test('opens the database later if the phone had no space for it at the start', async () => {
  const userId = Config.getInstance().getUserId();
  await DBUtils.closeAllHelper();
  jest.spyOn(databaseFile, 'openDatabase').mockRejectedValueOnce(diskFullError);
  await expect(DBUtils.init(userId)).rejects.toBe(diskFullError);
  const { card, create, enterPassword } = createLock('D1');
  for (const count of [1, 2]) {
    const { tempPwd } = await unwrap<TempPwdRow>(create(startTime(), 0, 1));
    expect(enterPassword(tempPwd)).toBe(true);
    expect(await history(card.lockSn)).toHaveLength(count);
  }
});

test('numbers the passwords of a D1 lock from 0 to 9, even after the history is cleared', async () => {
  const { card, create } = createLock('D1');
  const next = () => unwrap<TempPwdRow>(create(startTime(), 0, 0));
  expect((await next()).randomB).toBe(0);
  await unwrap(d1Locks().clearTempPwdHistory(card.lockSn));
  // The app remembers the last password of each lock until it restarts.
  const second = await next();
  expect(second.randomB).toBe(1);
  await DBUtils.getTempPwdHelper().saveIfPossible({ ...second, randomB: 9 });
  expect((await next()).randomB).toBe(0);
});
