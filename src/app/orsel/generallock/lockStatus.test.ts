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
import { shownStates } from './lockStatus';
import type { LockParams } from './types';

const simulated = simulatedWorld();

afterEach(clearCache);

const atHome = (model?: string) => signInWithLock(simulated.world, model);

const hour = 3_600_000;
const now = 100 * hour;

test.each<[string, LockParams | undefined, LockParams, object]>([
  ['the lock alone', undefined, { u_time: 1, m_lock: 1 }, { m_lock: 1 }],
  [
    'the app asks',
    { u_time: now - hour, m_lock: 1, m_arm: 0, m_child: 1, m_care: 1 },
    { u_time: 1, m_lock: 0, m_arm: 1, m_child: 1 },
    { m_lock: 2, m_arm: 3, m_child: 1 },
  ],
  ['the lock has answered', { u_time: 1, m_lock: 1 }, { u_time: 2, m_lock: 0 }, { m_lock: 0 }],
  [
    'the lock has not answered for hours',
    { u_time: now - 3 * hour - 1, m_lock: 1 },
    { u_time: 1, m_lock: 0 },
    { m_lock: 0 },
  ],
])('switches are shown when %s', (_, app, lock, states) => {
  const config = {
    appConfig: app && JSON.stringify(app),
    lockConfig: JSON.stringify(lock),
    timestamp: now,
  };
  expect(shownStates(config)).toEqual(states);
});

const statusOf = (card: CardDeviceInfoModel) => unwrap(generalLocks().getLockStatus(card));

test('a feature is switched, and no other with it', async () => {
  const { generalLock, card } = await atHome();
  const { clock } = simulated.world;
  // Days ago somebody armed the lock in the app, and has disarmed it at the door since.
  generalLock.params.app = { u_time: clock.now() - 50 * hour, m_arm: 1, m_lock: 0 };
  // Not all locks tell `onlineV2`.
  const status = { online: 1 };
  await unwrap(generalLocks().setFeatureMode(card, status, null, { m_lock: 1 }));
  expect(await statusOf(card)).toMatchObject({ m_lock: 2, m_arm: 0 });
  generalLock.synchronise();
  expect(await statusOf(card)).toMatchObject({ m_lock: 1, m_arm: 0 });
});

test('a status with an unreadable configuration is still one', async () => {
  const { generalLock, card } = await atHome();
  generalLock.status = { ...generalLock.status, configInfo: '{"snapRotation":90}' };
  expect(await generalLocks().getDeviceConfigInfo(card)).toEqual({ snapRotation: 90 });
  generalLock.status = { ...generalLock.status, configInfo: '{"snap' };
  expect(await statusOf(card)).toMatchObject({ online: 1, m_lock: 0 });
  expect(await globalSettingDao.getDeviceConfigInfo(generalLock.deviceId)).toEqual({
    snapRotation: 90,
  });
});

test('what a lock has not told yet is missing', async () => {
  const { card } = await atHome();
  const data = { online: null, batteryValue: null, door: 1 };
  faults(simulated.world).set('GENERAL_LOCK_GET_LOCK_STATUS', { code: 0, data });
  const status = await statusOf(card);
  expect([status.door, 'online' in status, 'batteryValue' in status]).toEqual([1, false, false]);
});

describe('an operation that needs the lock awake', () => {
  const { NOT_OPEN_KEEPALIVE: off, OPEN_KEEPALIVE_NOT_ONLINE: offline } = DomainType;

  test.each([
    ['Z3R', 0, { online: 1 }, { failure: { requestType: off, data: 1 } }],
    ['W7', 1, { online: 0 }, { failure: { requestType: offline, data: 2 } }],
    ['W7', 1, { online: 1, onlineV2: 2 }, { failure: { requestType: offline, data: 2 } }],
    ['Z3R', 1, { online: 0, onlineV2: 1 }, { data: { resultCode: 0 } }],
  ])('%s, kept alive %i, %j', async (model, r_video, state, outcome) => {
    const { generalLock, card } = await atHome(model);
    generalLock.params.lock = { r_video };
    generalLock.status = state;
    const change = generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', '246810');
    expect(await change).toMatchObject(outcome);
    expect(generalLock.tasks).toHaveLength('data' in outcome ? 1 : 0);
  });

  test.each(['GENERAL_LOCK_GET_PARAMS_CONFIG', 'GENERAL_LOCK_GET_LOCK_STATUS'])(
    'is refused for a lock that has told nothing (%s)',
    async (call) => {
      const { card } = await atHome();
      faults(simulated.world).set(call, { code: 0, data: null });
      const { failure } = await generalLocks().checkKeepAlive(card);
      expect([off, offline]).toContain(failure?.requestType);
    },
  );

  test('fails when nobody knows whether it is', async () => {
    const { generalLock, card } = await atHome();
    faults(simulated.world).set('GENERAL_LOCK_GET_PARAMS_CONFIG', { code: 7 });
    const change = await describeOutcome(
      generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', '246810'),
    );
    expect(change).toEqual(['error', expect.anything(), 7]);
    expect(generalLock.tasks).toEqual([]);
    const check = await describeOutcome(generalLocks().checkKeepAlive(card));
    expect(check).toEqual(['error', DomainType.GENERAL_LOCK_LOCAL_CHECK_KEEPALIVE, 7]);
  });

  test('asks older locks for a setting', async () => {
    const { generalLock, card } = await atHome('U3M+');
    const rename = () => describeOutcome(generalLocks().editLockLocalUserName(card, 1, 'Rob'));
    expect(await rename()).toEqual(['finish', undefined]);
    generalLock.settings = [];
    expect(await rename()).toEqual(['error', DomainType.LOCK_NOT_OPEN_KEEPALIVE, undefined]);
  });
});
