import { D1_CONFIG_NET_API } from '@orsel/cloud/api/D1_CONFIG_NET_API';
import { connections } from '@orsel/foundation/constants/connections';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { SocketTimeoutException } from '@orsel/foundation/errors/SocketTimeoutException';
import { Config } from '@orsel/foundation/session/Config';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import type { D1Lock } from '@simulator/devices/d1/D1Lock';
import { keyService } from '@simulator/keys/KeyService';
import { simulatedWorld } from '@simulator/testing';
import { lockSetup, NetConfigController } from './NetConfigController';
import { UnsavedKeys } from './netconfig/UnsavedKeys';

const simulated = simulatedWorld();
const { INIT: NOT_SAVED, SUCCESS: LOCK_ONLINE } = connections.NET_CONFIG_STATUS;

const homeWifi = { SSID: 'Maple Street 12', authMode: 3, pwd: 'maple-12' };

/** Runs the setup until the lock has reported to the cloud, and returns the status. */
async function runSetup(lock: D1Lock) {
  const { world } = simulated;
  await unwrap(lockSetup().createNetConfigDeviceKey());
  lock.openHotspot();
  world.wifi.join(lock.hotspotName, '');
  const started = await unwrap(lockSetup().checkNetConfigCommunication());
  expect(started).toMatchObject({ lockSn: lock.serial });
  expect(await unwrap(lockSetup().sendKeyInfoAndNetInfo(homeWifi, '112233'))).toBe(0);
  await unwrap(lockSetup().sendNetConfigEnd());
  world.clock.advance(5000);
  return unwrap(lockSetup().getNetConfigStatus());
}

const save = () => describeOutcome(lockSetup().saveLockKey());

beforeEach(async () => {
  const { world } = simulated;
  const person = world.account('13800000001');
  await setCurrentUser(world.signIn(person));
  const service = keyService(world);
  Config.getInstance().setQevSessionId(
    service.openSession(service.issueTicket(person.fullPhoneNumber)),
  );
});

afterEach(async () => {
  NetConfigController.setInstanceNull();
  await DBUtils.closeAllHelper();
});

test.each([
  ['the cloud is unreachable', 'SAVE_LOCK_KEY_INFO', { unreachable: true }],
  ['the response of the cloud is lost', 'SAVE_LOCK_KEY_INFO', { cut: true }],
  ['the cloud fails to save the user permission', 'SAVE_LOCK_USER_AUTH_INFO', { status: 500 }],
] as const)('saves the keys on the next attempt if %s', async (_, call, fault) => {
  const { world } = simulated;
  const lock = world.d1Lock();
  expect(await runSetup(lock)).toBe(LOCK_ONLINE);
  faults(world).set(call, { ...fault, times: 1 });
  expect(await save()).toEqual(['finish', NOT_SAVED]);
  const { keys } = lock;

  // Simulates an app restart.
  NetConfigController.setInstanceNull();
  expect(await runSetup(lock)).toBe(LOCK_ONLINE);
  expect(await save()).toEqual(['finish', 'saved']);
  expect(lock.keys).toBe(keys);
  expect(world.account('13800000001').devices).toEqual([lock]);

  expect(await runSetup(lock)).toBe('saved');
});

test.each([
  ['discards the keys if the lock rejects them', new ApiException(4711, '', undefined), false],
  [
    'keeps the keys if the lock does not answer',
    new SocketTimeoutException(errorCodes.SOCKET_TIMEOUT_ERROR, 'timeout'),
    true,
  ],
])('%s', async (_, failure, areKept) => {
  const { world } = simulated;
  const lock = world.d1Lock();
  await unwrap(lockSetup().createNetConfigDeviceKey());
  world.wifi.join(lock.hotspotName, '');
  await unwrap(lockSetup().checkNetConfigCommunication());
  jest.spyOn(D1_CONFIG_NET_API, 'CONFIG_NET_SET_KEY_INFO').mockRejectedValueOnce(failure);
  expect((await lockSetup().sendKeyInfoAndNetInfo(homeWifi, '112233')).failure).toBeDefined();
  expect((await new UnsavedKeys().find(lock.serial)) !== undefined).toBe(areKept);
});

test('discards the unsaved keys of a lock that was reset', async () => {
  const { world } = simulated;
  const lock = world.d1Lock();
  await runSetup(lock);
  faults(world).set('SAVE_LOCK_KEY_INFO', { unreachable: true, times: 1 });
  await save();
  lock.keys = undefined;
  lock.openHotspot();
  world.wifi.join(lock.hotspotName, '');
  await unwrap(lockSetup().checkNetConfigCommunication());
  expect((await save())[0]).toBe('error');
  expect(world.account('13800000001').devices).toEqual([]);
});

test("does not save a lock that holds another user's keys", async () => {
  const { world } = simulated;
  const lock = world.d1Lock({ password: '246810' });
  world.account('13800000002').addDevices(lock);
  expect(await runSetup(lock)).toBe(LOCK_ONLINE);
  expect((await save())[0]).toBe('error');
});

test('creates different keys for each lock', async () => {
  const { world } = simulated;
  const [first, second] = [world.d1Lock(), world.d1Lock()];
  await runSetup(first);
  await runSetup(second);
  expect(second.keys?.unlockAESKey).toMatch(/./);
  expect(second.keys?.unlockAESKey).not.toBe(first.keys?.unlockAESKey);
});

test('lists the available networks and reports a wrong password', async () => {
  const { world } = simulated;
  // The phone has not joined the lock's hotspot yet.
  expect(await unwrap(lockSetup().checkNetConfigCommunication())).toBe(false);
  const lock = world.d1Lock();
  await runSetup(lock);
  lock.openHotspot();
  world.wifi.join(lock.hotspotName, '');

  const networks = await unwrap(lockSetup().getWifiListByLock());
  expect(networks).toEqual(
    world.wifi.regularNetworks.map(({ ssid }) => expect.objectContaining({ SSID: ssid })),
  );
  const wrong = { ...homeWifi, pwd: 'x' };
  expect(await unwrap(lockSetup().sendKeyInfoAndNetInfo(wrong, '112233'))).toBe(
    errorCodes.ERROR_NET_CONFIG_PWD_ERROR,
  );
});
