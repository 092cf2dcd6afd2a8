import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { ApiCacheModel } from '@orsel/foundation/database/ApiCacheModel';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { type Fault, faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { appWide } from './AppWideController';

const simulated = simulatedWorld();
const app = appWide();
const locks = tolvinLocks();
const refreshed = jest.fn();
const REPORT = 'BOND_SUBMIT_LOCK_INFO';

beforeAll(() => AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, refreshed));

beforeEach(async () => {
  const { world } = simulated;
  await setCurrentUser(world.signIn(world.account('13800000001', { key: 'here' })));
  refreshed.mockClear();
});

afterEach(clearCache);

/** The client's pauses and time-outs, twenty times as fast. An answer may come too late for them. */
function hurry() {
  const wait = setTimeout;
  return jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation((work, time = 0) => wait(work, time / 20));
}

const submit = (lockSn: string) => unwrap(locks.submitBondLockInfo(lockSn));
const sendStored = () => unwrap(app.submitCacheApiData());
const stored = () => DBUtils.getApiCacheHelper().getList();
const ownedLocks = () =>
  simulated.world
    .account('13800000001')
    .cardRows()
    .map(({ sn }) => sn);

test.each<[string, Fault, number, number]>([
  ['goes out', {}, 0, 1],
  ['is never answered', { silent: true }, 1, 0],
  ['finds no network', { unreachable: true }, 1, 0],
  ['meets a broken back end', { status: 502 }, 1, 0],
  ['meets an ended session', { code: errorCodes.ERROR_HTTP_AUTH_EXPIRE }, 1, 0],
  ['is refused', { code: errorCodes.ERROR_HTTP_USER_NOT_AUTH }, 0, 0],
])(
  'a stored request that %s: %j leaves %i, and %i refreshes',
  async (_, fault, left, refreshes) => {
    const { world } = simulated;
    const { serial } = world.lock();
    await unwrap(locks.saveBondLockInfoApiCache(serial));
    faults(world).set(REPORT, fault);
    if (left > 0) {
      hurry();
    }
    await sendStored();
    expect(await stored()).toHaveLength(left);
    expect(refreshed).toHaveBeenCalledTimes(refreshes);
  },
);

test('a lock that was added without a network is the account’s as soon as there is one', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  world.phone.online = false;
  const haste = hurry();
  expect(await submit(serial)).toBe('waiting');
  expect(await submit(serial)).toBe('waiting');
  await unwrap(app.clearAppCache());
  expect(await stored()).toHaveLength(1);
  expect(ownedLocks()).toEqual([]);

  haste.mockRestore();
  world.phone.online = true;
  await Promise.all([sendStored(), sendStored()]);
  expect(ownedLocks()).toEqual([serial]);
  expect(await stored()).toEqual([]);
  expect(world.events.all('call').filter(({ title }) => title === REPORT)).toHaveLength(1);
});

test('a lock that was added as the session ended is the account’s after the next sign-in', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  const account = world.account('13800000001');
  const code = errorCodes.ERROR_HTTP_AUTH_EXPIRE;
  faults(world).set(REPORT, { code, times: 1 });
  // Only a failure leads to the sign-in.
  await expect(submit(serial)).rejects.toMatchObject({ code });
  clearCache();

  await setCurrentUser(world.signIn(account));
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
});

test('a lock is the account’s also when the phone ends the app before the cloud has answered', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  faults(world).set(REPORT, { silent: true });
  locks.submitBondLockInfo(serial);
  await waitUntil(() => world.events.all('call').some(({ title }) => title === REPORT));
  clearCache();
  faults(world).clear();

  await setCurrentUser(world.signIn(world.account('13800000001')));
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
  expect(await stored()).toEqual([]);
});

test('a report whose key could not be found out waits, whatever the reason', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  faults(world).set('GET_CERT_INFO', { code: errorCodes.ERROR_HTTP_USER_NOT_AUTH });
  await unwrap(locks.saveBondLockInfoApiCache(serial));
  await sendStored();
  expect(await stored()).toHaveLength(1);

  faults(world).set('GET_CERT_INFO', {});
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
});

test('a request of an earlier session goes out with the present one; an unreadable one goes', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  const { keyId } = world.account('13800000001').certificates[0] ?? {};
  const request = (params: string) =>
    new ApiCacheModel('/api/mobile/sn', 'POST', params, '{"sessionId":"old"}', 0, new Date());
  await DBUtils.getApiCacheHelper().save(request('{"lockSn'));
  await DBUtils.getApiCacheHelper().save(request(JSON.stringify({ lockSn: serial, keyId })));
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
  expect(await stored()).toEqual([]);
});

test('what a lock forgets before the cloud has heard of it is never told', async () => {
  const [first, second] = [simulated.world.lock(), simulated.world.lock()];
  for (const { serial } of [first, second]) {
    await unwrap(locks.saveBondLockInfoApiCache(serial));
  }
  await unwrap(locks.removeBondLockInfoApiCache(first.serial));
  await sendStored();
  expect(ownedLocks()).toEqual([second.serial]);
});
