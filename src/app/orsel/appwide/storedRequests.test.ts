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
const ADD_LOCK = 'BOND_SUBMIT_LOCK_INFO';

beforeAll(() => AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, refreshed));

beforeEach(async () => {
  const { world } = simulated;
  // `here`: the account's key is on this phone.
  await setCurrentUser(world.signIn(world.account('13800000001', { key: 'here' })));
  refreshed.mockClear();
});

afterEach(clearCache);

/** Makes timers run 20 times as fast, so that the client times out sooner. */
function speedUpTimers() {
  const wait = setTimeout;
  return jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation((work, time = 0) => wait(work, time / 20));
}

const submit = (lockSn: string) => unwrap(locks.submitBondLockInfo(lockSn));
const sendStored = () => unwrap(app.submitCacheApiData());
const storedRequests = () => DBUtils.getApiCacheHelper().getList();
const ownedLocks = () =>
  simulated.world
    .account('13800000001')
    .cardRows()
    .map(({ sn }) => sn);

test.each<[string, Fault, number, number]>([
  ['after a success', {}, 0, 1],
  ['after a timeout', { silent: true }, 1, 0],
  ['without a network', { unreachable: true }, 1, 0],
  ['after a server error', { status: 502 }, 1, 0],
  ['after the session has expired', { code: errorCodes.ERROR_HTTP_AUTH_EXPIRE }, 1, 0],
  ['after a rejection', { code: errorCodes.ERROR_HTTP_USER_NOT_AUTH }, 0, 0],
])(
  '%s (%j), keeps %i stored requests and emits %i events',
  async (_, fault, requestCount, eventCount) => {
    const { world } = simulated;
    const { serial } = world.lock();
    // Stores the request without sending it.
    await unwrap(locks.saveBondLockInfoApiCache(serial));
    faults(world).set(ADD_LOCK, fault);
    // Some of these faults only end the request after a timeout or several attempts.
    if (requestCount > 0) {
      speedUpTimers();
    }
    await sendStored();
    expect(await storedRequests()).toHaveLength(requestCount);
    expect(refreshed).toHaveBeenCalledTimes(eventCount);
  },
);

test('adds a lock to the account when the phone is back online', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  world.phone.online = false;
  const timers = speedUpTimers();
  expect(await submit(serial)).toBe('waiting');
  expect(await submit(serial)).toBe('waiting');
  // Clearing the cache must not delete the stored request.
  await unwrap(app.clearAppCache());
  expect(await storedRequests()).toHaveLength(1);
  expect(ownedLocks()).toEqual([]);

  timers.mockRestore();
  world.phone.online = true;
  await Promise.all([sendStored(), sendStored()]);
  expect(ownedLocks()).toEqual([serial]);
  expect(await storedRequests()).toEqual([]);
  expect(world.events.all('call').filter(({ title }) => title === ADD_LOCK)).toHaveLength(1);
});

test('adds a lock to the account after the next sign-in if the session had expired', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  const account = world.account('13800000001');
  const code = errorCodes.ERROR_HTTP_AUTH_EXPIRE;
  faults(world).set(ADD_LOCK, { code, times: 1 });
  // The caller needs the error to open the sign-in screen.
  await expect(submit(serial)).rejects.toMatchObject({ code });
  // Signs the user out.
  clearCache();

  await setCurrentUser(world.signIn(account));
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
});

test('adds a lock to the account if the app was closed before the cloud responded', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  faults(world).set(ADD_LOCK, { silent: true });
  locks.submitBondLockInfo(serial);
  await waitUntil(() => world.events.all('call').some(({ title }) => title === ADD_LOCK));
  // Signs out, which has the same effect here as closing the app: only the stored request remains.
  clearCache();
  faults(world).clear();

  await setCurrentUser(world.signIn(world.account('13800000001')));
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
  expect(await storedRequests()).toEqual([]);
});

test('keeps a stored request without a key ID if the cloud refuses to send the ID', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  faults(world).set('GET_CERT_INFO', { code: errorCodes.ERROR_HTTP_USER_NOT_AUTH });
  await unwrap(locks.saveBondLockInfoApiCache(serial));
  await sendStored();
  expect(await storedRequests()).toHaveLength(1);

  faults(world).set('GET_CERT_INFO', {});
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
});

test("doesn't send a stored request in the next user's session", async () => {
  const { world } = simulated;
  const keyIdRequests = () =>
    world.events.all('call').filter(({ title }) => title === 'GET_CERT_INFO').length;
  faults(world).set('GET_CERT_INFO', { status: 500 });
  await unwrap(locks.saveBondLockInfoApiCache(world.lock().serial));
  faults(world).set('GET_CERT_INFO', { delay: 100 });
  const previousCount = keyIdRequests();
  const sending = sendStored();
  await waitUntil(() => keyIdRequests() > previousCount);
  clearCache();
  await setCurrentUser(world.signIn(world.account('13800000002')));
  await sending;
  expect(world.events.all('call').map(({ title }) => title)).not.toContain(ADD_LOCK);
});

test('sends old requests with the current session, and deletes unreadable ones', async () => {
  const { world } = simulated;
  const { serial } = world.lock();
  const { keyId } = world.account('13800000001').certificates[0] ?? {};
  // `0` selects `OrselAPI`.
  const request = (params: string) =>
    new ApiCacheModel('/api/mobile/sn', 'POST', params, '{"sessionId":"old"}', 0, new Date());
  await DBUtils.getApiCacheHelper().save(request('{"lockSn'));
  await DBUtils.getApiCacheHelper().save(request(JSON.stringify({ lockSn: serial, keyId })));
  await sendStored();
  expect(ownedLocks()).toEqual([serial]);
  expect(await storedRequests()).toEqual([]);
});

test("doesn't add a lock to the account if the lock has deleted the phone's key", async () => {
  const [first, second] = [simulated.world.lock(), simulated.world.lock()];
  for (const { serial } of [first, second]) {
    await unwrap(locks.saveBondLockInfoApiCache(serial));
  }
  // The app calls this when the lock has deleted the key.
  await unwrap(locks.removeBondLockInfoApiCache(first.serial));
  await sendStored();
  expect(ownedLocks()).toEqual([second.serial]);
});
