import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from './GeneralLocalManagerController';
import { getFeatureStates } from './lockStatus';
import type { LockParams } from './types';

const simulated = simulatedWorld();

afterEach(clearCache);

const setUp = (model?: string) => signInWithLock(simulated.world, model);

const hour = 3_600_000;
const now = 100 * hour;

// Columns: values set in the app, values reported by the lock, states that the app shows.
// States: 0 off, 1 on, 2 being turned on, 3 being turned off. `u_time`: time of the last change.
test.each<[string, LockParams | undefined, LockParams, object]>([
  ['as the lock reported them', undefined, { u_time: 1, m_lock: 1 }, { m_lock: 1 }],
  [
    'as changing after a request from the app',
    { u_time: now - hour, m_lock: 1, m_arm: 0, m_child: 1, m_care: 1 },
    { u_time: 1, m_lock: 0, m_arm: 1, m_child: 1 },
    { m_lock: 2, m_arm: 3, m_child: 1 },
  ],
  [
    'as the lock reported them after a request',
    { u_time: 1, m_lock: 1 },
    { u_time: 2, m_lock: 0 },
    { m_lock: 0 },
  ],
  [
    'as the lock reported them if it has not answered a request for three hours',
    { u_time: now - 3 * hour - 1, m_lock: 1 },
    { u_time: 1, m_lock: 0 },
    { m_lock: 0 },
  ],
])('shows the switches %s', (_, app, lock, states) => {
  const config = {
    appConfig: app && JSON.stringify(app),
    lockConfig: JSON.stringify(lock),
    timestamp: now,
  };
  expect(getFeatureStates(config)).toEqual(states);
});

const fetchStatus = (card: CardDeviceInfoModel) => unwrap(generalLocks().getLockStatus(card));

test('turns on a feature without changing the others', async () => {
  const { generalLock, card } = await setUp();
  const { clock } = simulated.world;
  // Days ago, the lock was armed in the app. Later it was disarmed at the door.
  generalLock.params.app = { u_time: clock.now() - 50 * hour, m_arm: 1, m_lock: 0 };
  // Some locks report only `online`, not `onlineV2`.
  const status = { online: 1 };
  await unwrap(generalLocks().setFeatureMode(card, status, null, { m_lock: 1 }));
  expect(await fetchStatus(card)).toMatchObject({ m_lock: 2, m_arm: 0 });
  generalLock.synchronise();
  expect(await fetchStatus(card)).toMatchObject({ m_lock: 1, m_arm: 0 });
});

test('returns the status of a lock whose configuration is damaged', async () => {
  const { generalLock, card } = await setUp();
  generalLock.status = { ...generalLock.status, configInfo: '{"snapRotation":90}' };
  expect(await generalLocks().getDeviceConfigInfo(card)).toEqual({ snapRotation: 90 });
  generalLock.status = { ...generalLock.status, configInfo: '{"snap' };
  expect(await fetchStatus(card)).toMatchObject({ online: 1, m_lock: 0 });
  expect(await globalSettingDao.getDeviceConfigInfo(generalLock.deviceId)).toEqual({
    snapRotation: 90,
  });
});

test('omits values that the lock has not reported yet', async () => {
  const { card } = await setUp();
  const data = { online: null, batteryValue: null, door: 1 };
  faults(simulated.world).set('GENERAL_LOCK_GET_LOCK_STATUS', { code: 0, data });
  const status = await fetchStatus(card);
  expect([status.door, 'online' in status, 'batteryValue' in status]).toEqual([1, false, false]);
});

describe('operations that need keep-alive', () => {
  // In the failures below, `data` is the version of the lock's remote settings, which determines the message.
  const { NOT_OPEN_KEEPALIVE: keepAliveOff, OPEN_KEEPALIVE_NOT_ONLINE: offline } = DomainType;

  // If a lock reports `onlineV2`, `online` is ignored. An `onlineV2` of 2 means asleep.
  test.each([
    ['Z3R', 0, { online: 1 }, { failure: { requestType: keepAliveOff, data: 1 } }],
    ['W7', 1, { online: 0 }, { failure: { requestType: offline, data: 2 } }],
    ['W7', 1, { online: 1, onlineV2: 2 }, { failure: { requestType: offline, data: 2 } }],
    ['Z3R', 1, { online: 0, onlineV2: 1 }, { data: { resultCode: 0 } }],
  ])(
    'check the state of the lock (%s, keep-alive %i, %j)',
    async (model, r_video, state, outcome) => {
      const { generalLock, card } = await setUp(model);
      generalLock.params.lock = { r_video };
      generalLock.status = state;
      // 5: deletes the password
      const change = generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', '246810');
      expect(await change).toMatchObject(outcome);
      expect(generalLock.tasks).toHaveLength('data' in outcome ? 1 : 0);
    },
  );

  test.each(['GENERAL_LOCK_GET_PARAMS_CONFIG', 'GENERAL_LOCK_GET_LOCK_STATUS'])(
    'fail if the lock has not reported its state (%s)',
    async (call) => {
      const { card } = await setUp();
      faults(simulated.world).set(call, { code: 0, data: null });
      const { failure } = await generalLocks().checkKeepAlive(card);
      expect([keepAliveOff, offline]).toContain(failure?.requestType);
    },
  );

  test('fail if the state cannot be loaded', async () => {
    const { generalLock, card } = await setUp();
    faults(simulated.world).set('GENERAL_LOCK_GET_PARAMS_CONFIG', { code: 7 });
    // 5: deletes the password
    const change = await describeOutcome(
      generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', '246810'),
    );
    expect(change).toEqual(['error', expect.anything(), 7]);
    expect(generalLock.tasks).toEqual([]);
    const check = await describeOutcome(generalLocks().checkKeepAlive(card));
    expect(check).toEqual(['error', DomainType.GENERAL_LOCK_LOCAL_CHECK_KEEPALIVE, 7]);
  });

  test('check the remote settings of older locks', async () => {
    // The model U3M+ lists keep-alive among its remote settings.
    const { generalLock, card } = await setUp('U3M+');
    const rename = () => describeOutcome(generalLocks().editLockLocalUserName(card, 1, 'Rob'));
    expect(await rename()).toEqual(['finish', undefined]);
    generalLock.settings = [];
    expect(await rename()).toEqual(['error', DomainType.LOCK_NOT_OPEN_KEEPALIVE, undefined]);
  });
});
