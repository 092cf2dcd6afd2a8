import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { Config } from '@orsel/foundation/session/Config';
import { continueAs } from '@orsel/testing/continueAs';
import { faults } from '@simulator/cloud/Faults';
import type { D1Lock } from '@simulator/devices/d1/D1Lock';
import { keyService } from '@simulator/keys/KeyService';
import { simulatedWorld } from '@simulator/testing';
import { NetConfigController } from './NetConfigController';

const simulated = simulatedWorld();
const setup = () => NetConfigController.getInstance();

/** What an operation reports: its type and data, or its type and failure code. */
async function outcome(operation: (to: Receiver) => Promise<void>) {
  let reported: unknown[] = [];
  await operation({
    onFinish: (response: BaseResponse) => {
      reported = [response.getRequestType(), response.getData()];
    },
    onError: (failure: BaseException) => {
      reported = [failure.getRequestType(), { code: failure.getCode() }];
    },
  });
  return reported;
}

const home = { SSID: 'Maple Street 12', authMode: 3, pwd: 'maple-12' };

/** From the first screen to the moment at which the cloud has heard of the lock. */
async function putOnNetwork(lock: D1Lock) {
  const { world } = simulated;
  expect(await outcome((to) => setup().createNetConfigDeviceKey(to))).toContain(true);
  lock.openAccessPoint();
  world.wifi.join(lock.accessPoint, '');
  const started = await outcome((to) => setup().checkNetConfigCommunication(to));
  expect(started).toMatchObject([expect.anything(), { lockSn: lock.serial }]);
  expect(await outcome((to) => setup().sendKeyInfoAndNetInfo(to, home, '112233'))).toContain(0);
  expect(await outcome((to) => setup().sendNetConfigEnd(to))).toContain(true);
  world.clock.advance(5000);
  return outcome((to) => setup().getNetConfigStatus(to));
}

const save = () => outcome((to) => setup().saveLockKey(to));

beforeEach(async () => {
  const { world } = simulated;
  const person = world.account('13800000001');
  await continueAs(world.signIn(person));
  const service = keyService(world);
  Config.getInstance().setQevSessionId(service.openSession(service.issueTicket(person.owner)));
});

afterEach(async () => {
  NetConfigController.setInstanceNull();
  await DBUtils.closeAllHelper();
});

const {
  NET_CONFIG_GET_NET_CONFIG_STATUS: STATUS,
  NET_CONFIG_SAVE_LOCK_KEY: SAVED,
  NET_CONFIG_CHECK_NET_CONFIG_COMMUNICATION: STARTED,
} = DomainType;

test('the keys that a lock has got reach the cloud with the next run at the latest', async () => {
  const { world } = simulated;
  const lock = world.d1Lock();
  expect(await putOnNetwork(lock)).toEqual([STATUS, 1]);
  faults(world).set('SAVE_LOCK_USER_AUTH_INFO', { status: 500, times: 1 });
  expect(await save()).toEqual([SAVED, { code: 500 }]);
  const { keys } = lock;

  // The app was closed in between.
  NetConfigController.setInstanceNull();
  expect(await putOnNetwork(lock)).toEqual([STATUS, 1]);
  expect(await save()).toEqual([SAVED, true]);
  expect(lock.keys).toBe(keys);
  expect(world.account('13800000001').devices).toEqual([lock]);

  // From now on there is nothing left to save.
  expect(await putOnNetwork(lock)).toEqual([SAVED, true]);
});

test('every lock gets keys of its own', async () => {
  const { world } = simulated;
  const [first, second] = [world.d1Lock(), world.d1Lock()];
  await putOnNetwork(first);
  await putOnNetwork(second);
  expect(second.keys?.unlockAESKey).toMatch(/./);
  expect(second.keys?.unlockAESKey).not.toBe(first.keys?.unlockAESKey);
});

test('tells what is wrong with the network', async () => {
  const { world } = simulated;
  expect(await outcome((to) => setup().checkNetConfigCommunication(to))).toEqual([STARTED, false]);
  const lock = world.d1Lock();
  await putOnNetwork(lock);
  lock.openAccessPoint();
  world.wifi.join(lock.accessPoint, '');

  const [, networks] = await outcome((to) => setup().getWifiListByLock(to));
  expect(networks).toEqual(
    world.wifi.ordinary.map(({ ssid }) => expect.objectContaining({ SSID: ssid })),
  );
  const wrong = { ...home, pwd: 'x' };
  expect(await outcome((to) => setup().sendKeyInfoAndNetInfo(to, wrong, '112233'))).toContain(
    errorCodes.ERROR_NET_CONFIG_PWD_ERROR,
  );
});
