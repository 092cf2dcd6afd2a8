/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import type { GeneralLockStatus } from '@orsel/cloud/api/responses/generalLock';
import type { LockParams } from '@orsel/generallock/types';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { screen, waitFor } from '@testing-library/react';
import { LockDetailPage } from '../LockDetailPage';

const simulated = simulatedWorld();

async function open(status: Partial<GeneralLockStatus>, params: LockParams) {
  const { generalLock, card } = await signInWithLock(simulated.world, 'W7');
  generalLock.status = { ...generalLock.status, onlineV2: 1, ...status };
  generalLock.params.lock = { ...generalLock.params.lock, ...params };
  card.extData = { ...card.extData, ...status };
  return openScreen(LockDetailPage, { lockInfo: card });
}

test.each<[string, string, Partial<GeneralLockStatus>, LockParams]>([
  ['is ajar', '门未关好', { door: 0 }, { m_lock: 1 }],
  ['is unlocked', '已开锁', { door: 2 }, { m_lock: 1 }],
  ['only its administrator opens', '已反锁', { door: 1 }, { m_lock: 1 }],
  ['stands open for all', '常开模式', { door: 1 }, { s_alwaysOpen: 1 }],
  ['sleeps', '休眠中', { onlineV2: 2 }, {}],
  ['has lost its network', '离线', { onlineV2: 0 }, {}],
])('of a lock that %s the screen says "%s"', async (_, words, status, params) => {
  const { shows } = await open(status, params);
  await shows(words);
});

test('without a network the screen says so above all else', async () => {
  const { shows } = await open({}, {});
  await shows('在线');
  simulated.world.phone.online = false;
  await shows(strings('lockDetailPage.deviceNetErrorStatusTitle'));
});

test('while nothing can be heard of the lock the screen says so, and its switches say why', async () => {
  const { card: lockInfo } = await signInWithLock(simulated.world, 'Z3R');
  faults(simulated.world).set('all', { status: 500 });
  const { press, shows } = openScreen(LockDetailPage, { lockInfo });
  // Above all else, and in place of its records.
  const told = () => screen.getAllByText(strings('common.getDataFailPopContent'));
  await waitFor(() => expect(told()).toHaveLength(2));
  await press('童锁');
  await shows(strings('errorMessage.serverApiError'));
});

test.each([
  [{ powerMode: 1, battery1Value: 64 }, '插座供电, 64%', '电池工作正常！'],
  [{ powerMode: 3, batteryValue: 9, battery1Value: 64 }, '9%, 64%', '锂电池电量不足，请及时充电。'],
  [{ powerMode: 4, battery1Value: 64 }, '- -, 64%', '主电池充电后，请及时插回！'],
])('two batteries in the state %j show as "%s", with advice', async (status, levels, advice) => {
  const { press, shows } = await open(status, {});
  await press(`电池详情: ${levels}`);
  await shows(advice);
});
