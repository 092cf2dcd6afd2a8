import { initQEV } from '@orsel/cloud/keys/keyService';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { unwrap } from '@orsel/testing/unwrap';
import { visits } from '@simulator/cloud/Visits';
import { simulatedWorld } from '@simulator/testing';
import { d1Locks } from './SmartLockLocalController';

const simulated = simulatedWorld();
const password = '246810';

async function signIn(phoneNumber = '13800000001') {
  const account = simulated.world.account(phoneNumber);
  Config.getInstance().setUserInfo(simulated.world.signIn(account));
  await initQEV({ phoneNumber, countryCode: '86' });
  return account;
}

async function setUpLock() {
  const lock = simulated.world.d1Lock({ password });
  const account = await signIn();
  account.addDevices(lock);
  return { lock, account, lockSn: lock.serial };
}

const calls = () => simulated.world.events.all('call').map(({ title }) => title);

afterEach(clearCache);

const { DEAL, REFUSE, ANSWER } = remoteOperations.D1_REMOTE_UNLOCK_TASK_OPEN_STATUS;

// Columns: title, operation, password that the user types, and result: 0 opened, 1 wrong password, 3 refused,
// 4 call accepted.
test.each([
  ['unlocks the door if the user types the correct password', DEAL, password, 0],
  ['keeps the door locked if the user types a wrong password', DEAL, '111111', 1],
  ['refuses a visitor, which needs no password', REFUSE, undefined, 3],
  ["accepts a visitor's video call without unlocking the door", ANSWER, undefined, 4],
])('%s', async (_, operation, typed, code) => {
  const { lock, lockSn } = await setUpLock();
  const respond = () => unwrap(d1Locks().optRemoteUnlockTask({ lockSn }, operation, typed));
  const outcome = () => unwrap(d1Locks().checkRemoteTaskResult({ lockSn }));

  expect([await respond(), await outcome()]).toEqual([undefined, undefined]);
  const { tid } = visits(simulated.world).ring(lockSn);
  expect(await unwrap(d1Locks().getRemoteUnlockTask({ lockSn }))).toMatchObject({ tid });
  // 6: nobody has responded yet.
  expect(await outcome()).toMatchObject({ code: 6 });

  const previousUnlockCount = lock.unlocks.length;
  // 0: the cloud has accepted the response, even if the lock rejects the password.
  expect(await respond()).toMatchObject({ code: 0 });
  // Simulates a retry after the cloud's reply was lost.
  expect(await respond()).toMatchObject({ code: 0 });
  expect(await outcome()).toMatchObject({ code });
  expect(lock.unlocks.length - previousUnlockCount).toBe(code === 0 ? 1 : 0);

  const otherLock = { lockSn: 'D100000000000000' };
  expect(await unwrap(d1Locks().checkRemoteTaskResult(otherLock))).toBeUndefined();
});

test('adds and removes a lock user, then removes the lock', async () => {
  const { account, lockSn } = await setUpLock();
  const { toUserInfo } = await unwrap(d1Locks().addLockUser('13800000002', '86', lockSn));
  expect(toUserInfo).toMatchObject({ phoneNumber: '13800000002', countryCode: '86', role: 2 });
  const [card] = simulated.world.account('13800000002').cardRows();
  expect(card).toMatchObject({ sn: lockSn, master: false });
  const users = async () => {
    const { data } = await unwrap(d1Locks().getLockUserList(lockSn));
    return data?.map(({ uid }) => uid);
  };
  expect(await users()).toEqual([account.userId, toUserInfo.uid]);

  // `unbind()` removes the lock from the account. An undefined or empty user ID must fail instead.
  const unbind = (...user: [uid?: string | number]) =>
    unwrap(d1Locks().unbindLock(lockSn, ...user));
  await expect(unbind(undefined)).rejects.toThrow();
  await expect(unbind('')).rejects.toThrow();
  expect(calls()).not.toContain('UNBIND_LOCK');

  expect(await unbind(toUserInfo.uid)).toBe(lockSn);
  expect(await users()).toEqual([account.userId]);
  await unbind();
  expect(account.devices).toEqual([]);
});

test('reports an alarm as new until the user has opened the list', async () => {
  const { lock, lockSn } = await setUpLock();
  const checkAlarms = (lastUnlockRecord?: object | null) =>
    unwrap(d1Locks().hasNewWarningRecord(lockSn, 0, 1, lastUnlockRecord));
  const [warningRecord] = lock.alarms;

  // `showMask` is true if there is an alarm that the user hasn't seen.
  expect(await checkAlarms({})).toEqual({ warningRecord, showMask: true });
  const alarms = await unwrap(d1Locks().getWarningRecord(lockSn, 0, 2));
  expect(alarms).toMatchObject(lock.alarms.slice(0, 2));
  // The user has now seen the alarm, so it is omitted if an unlock record can be shown instead.
  expect(await checkAlarms({ openTime: 1 })).toEqual({ showMask: false });
  // Without an unlock record, the alarm is returned again. `timestamp: null` stands for a lock that was never
  // opened.
  expect(await checkAlarms({ timestamp: null })).toEqual({ warningRecord, showMask: false });
  expect(await checkAlarms()).toEqual({ warningRecord, showMask: false });
  lock.alarms = [];
  expect(await checkAlarms()).toEqual({ showMask: false });
});
