import { DomainType } from '@orsel/foundation/constants/DomainType';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { cardFor } from '@orsel/testing/cardFor';
import { outcomeOf } from '@orsel/testing/outcomeOf';
import { reported } from '@orsel/testing/reported';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { GeneralLocalManagerController } from './GeneralLocalManagerController';
import { type LockStatusAnswer, shownStates } from './lockStatus';
import type { LockParams } from './types';

const simulated = simulatedWorld();
const controller = () => GeneralLocalManagerController.getInstance();

afterEach(clearCache);

async function atHome(model?: string) {
  const robin = robinAtHome(simulated.world, model);
  return { ...robin, card: await cardFor(robin.user, robin.home.deviceId) };
}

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

const statusOf = async (card: Parameters<ReturnType<typeof controller>['getLockStatus']>[1]) =>
  (await reported<LockStatusAnswer>((to) => controller().getLockStatus(to, card))).retData;

test('a feature is switched, and no other with it', async () => {
  const { home, card } = await atHome();
  const { clock } = simulated.world;
  // Days ago somebody armed the lock in the app, and has disarmed it at the door since.
  home.params.app = { u_time: clock.now() - 50 * hour, m_arm: 1, m_lock: 0 };
  const status = { onlineV2: 1 };
  const ask = (child: boolean) =>
    reported((to) => controller().setFeatureMode(to, card, status, null, { m_lock: 1 }, child));

  expect(await ask(true)).toMatchObject({ openM_Child: true });
  expect(await statusOf(card)).toMatchObject({ m_lock: 2, m_arm: 0 });
  home.synchronise();
  expect(await statusOf(card)).toMatchObject({ m_lock: 1, m_arm: 0 });
});

test('a status with an unreadable configuration is still one', async () => {
  const { home, card } = await atHome();
  home.status = { ...home.status, configInfo: '{"snapRotation":90}' };
  expect(await controller().getDeviceConfigInfo(card)).toEqual({ snapRotation: 90 });
  home.status = { ...home.status, configInfo: '{"snap' };
  expect(await statusOf(card)).toMatchObject({ online: 1, m_lock: 0 });
  expect(await globalSettingDao.getDeviceConfigInfo(home.deviceId)).toEqual({ snapRotation: 90 });
});

describe('an operation that needs the lock awake', () => {
  const { NOT_OPEN_KEEPALIVE: off, OPEN_KEEPALIVE_NOT_ONLINE: offline } = DomainType;
  const done = DomainType.GENERAL_LOCK_LOCAL_REMOTE_OPERATE_USER_PASSWORD;

  test.each([
    ['Z3R', 0, { online: 1 }, ['finish', off, 1]],
    ['W7', 1, { online: 0 }, ['finish', offline, 2]],
    ['W7', 1, { online: 1, onlineV2: 2 }, ['finish', offline, 2]],
    [
      'Z3R',
      1,
      { online: 0, onlineV2: 1 },
      ['finish', done, expect.objectContaining({ resultCode: 0 })],
    ],
  ])('%s, kept alive %i, %j', async (model, r_video, state, outcome) => {
    const { home, card } = await atHome(model);
    home.params.lock = { r_video };
    home.status = state;
    const change = await outcomeOf((to) =>
      controller().remoteOperateGeneralLockUserPassword(to, card, 5, '', '246810'),
    );
    expect(change).toEqual(outcome);
    expect(home.tasks).toHaveLength(outcome[1] === done ? 1 : 0);
  });

  test('fails when nobody knows whether it is', async () => {
    const { home, card } = await atHome();
    faults(simulated.world).set('GENERAL_LOCK_GET_PARAMS_CONFIG', { code: 7 });
    const change = await outcomeOf((to) =>
      controller().remoteOperateGeneralLockUserPassword(to, card, 5, '', '246810'),
    );
    expect(change).toEqual(['error', done, 7]);
    expect(home.tasks).toEqual([]);
    expect(await controller().getKeepAlive(home.deviceId, true)).toBe(0);
  });

  test('asks older locks for a setting', async () => {
    const { home, card } = await atHome('U3M+');
    const rename = () => outcomeOf((to) => controller().editLockLocalUserName(to, card, 1, 'Rob'));
    expect(await rename()).toMatchObject(['finish', expect.anything()]);
    home.settings = [];
    expect(await rename()).toEqual(['error', DomainType.LOCK_NOT_OPEN_KEEPALIVE, undefined]);
  });
});
