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

async function ownLock() {
  const lock = simulated.world.d1Lock({ password });
  const account = await signIn();
  account.addDevices(lock);
  return { lock, account, lockSn: lock.serial };
}

const calls = () => simulated.world.events.all('call').map(({ title }) => title);

afterEach(clearCache);

const { DEAL, REFUSE, ANSWER } = remoteOperations.D1_REMOTE_UNLOCK_TASK_OPEN_STATUS;

test.each([
  ['the right password opens', DEAL, password, 0],
  ['a wrong one does not', DEAL, '111111', 1],
  ['a refusal needs none', REFUSE, undefined, 3],
  ['a call is taken first', ANSWER, undefined, 4],
])('a visitor at the door: %s', async (_, operation, typed, code) => {
  const { lock, lockSn } = await ownLock();
  const answer = () => unwrap(d1Locks().optRemoteUnlockTask({ lockSn }, operation, typed));
  const outcome = () => unwrap(d1Locks().checkRemoteTaskResult({ lockSn }));

  expect([await answer(), await outcome()]).toEqual([undefined, undefined]);
  const { tid } = visits(simulated.world).ring(lockSn);
  expect(await unwrap(d1Locks().getRemoteUnlockTask({ lockSn }))).toMatchObject({ tid });
  expect(await outcome()).toMatchObject({ code: 6 });

  const opened = lock.unlocks.length;
  expect(await answer()).toMatchObject({ code: 0 });
  // As a phone does that has heard nothing.
  expect(await answer()).toMatchObject({ code: 0 });
  expect(await outcome()).toMatchObject({ code });
  expect(lock.unlocks.length - opened).toBe(code === 0 ? 1 : 0);

  // What was kept of this lock is no request at another one.
  const other = { lockSn: 'D100000000000000' };
  expect(await unwrap(d1Locks().checkRemoteTaskResult(other))).toBeUndefined();
});

test('a new user can open the lock, until they are removed', async () => {
  const { account, lockSn } = await ownLock();
  const { toUserInfo } = await unwrap(d1Locks().addLockUser('13800000002', '86', lockSn));
  expect(toUserInfo).toMatchObject({ phoneNumber: '13800000002', countryCode: '86', role: 2 });
  const [card] = simulated.world.account('13800000002').cardRows();
  expect(card).toMatchObject({ sn: lockSn, master: false });
  const users = async () => {
    const { data } = await unwrap(d1Locks().getLockUserList(lockSn));
    return data?.map(({ uid }) => uid);
  };
  expect(await users()).toEqual([account.userId, toUserInfo.uid]);

  // Without the user's id the same call would take the lock off the account.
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

test('an alarm is new until the user has seen the list', async () => {
  const { lock, lockSn } = await ownLock();
  const news = (last?: object | null) => unwrap(d1Locks().hasNewWarningRecord(lockSn, 0, 1, last));
  const [warningRecord] = lock.alarms;

  expect(await news({})).toEqual({ warningRecord, showMask: true });
  const alarms = await unwrap(d1Locks().getWarningRecord(lockSn, 0, 2));
  expect(alarms).toMatchObject(lock.alarms.slice(0, 2));
  expect(await news({ openTime: 1 })).toEqual({ showMask: false });
  expect(await news({ timestamp: null })).toEqual({ warningRecord, showMask: false });
  expect(await news()).toEqual({ warningRecord, showMask: false });
  lock.alarms = [];
  expect(await news()).toEqual({ showMask: false });
});
