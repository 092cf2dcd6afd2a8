/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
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
  ['only the administrator can unlock', '已反锁', { door: 1 }, { m_lock: 1 }],
  ['stays unlocked', '常开模式', { door: 1 }, { s_alwaysOpen: 1 }],
  ['is asleep', '休眠中', { onlineV2: 2 }, {}],
  ['is offline', '离线', { onlineV2: 0 }, {}],
])('shows a lock that %s as "%s"', async (_, text, status, params) => {
  const { waitForText } = await open(status, params);
  await waitForText(text);
});

test('shows passage mode until the lock has turned it off', async () => {
  const { generalLock, card: lockInfo } = await signInWithLock(simulated.world, 'W7');
  const { u_time } = generalLock.params.lock;
  generalLock.params = { app: { u_time, s_alwaysOpen: 0 }, lock: { u_time, s_alwaysOpen: 1 } };
  const { waitForText } = openScreen(LockDetailPage, { lockInfo });
  await waitForText('常开模式');
});

test('shows a warning while the phone is offline', async () => {
  const { waitForText } = await open({}, {});
  // Robin appears in the records when the screen has loaded.
  await waitForText('Robin');
  simulated.world.phone.online = false;
  await waitForText(strings('lockDetailPage.deviceNetErrorStatusTitle'));
});

test('shows an error while the cloud fails, and the reason when a switch is pressed', async () => {
  const { card: lockInfo } = await signInWithLock(simulated.world, 'Z3R');
  faults(simulated.world).set('all', { status: 500 });
  const { press, waitForText } = openScreen(LockDetailPage, { lockInfo });
  // The error appears in the banner, and in place of the records.
  const errors = () => screen.getAllByText(strings('common.getDataFailPopContent'));
  await waitFor(() => expect(errors()).toHaveLength(2));
  await press('童锁');
  await waitForText(strings('errorMessage.serverApiError'));
});

test.each([
  [{ powerMode: 1, battery1Value: 64 }, '插座供电, 64%', '电池工作正常！'],
  [{ powerMode: 3, batteryValue: 9, battery1Value: 64 }, '9%, 64%', '锂电池电量不足，请及时充电。'],
  [{ powerMode: 4, battery1Value: 64 }, '- -, 64%', '主电池充电后，请及时插回！'],
])('shows the power supply %j as "%s", and gives advice', async (status, levels, advice) => {
  const { press, waitForText } = await open(status, {});
  await press(`电池详情: ${levels}`);
  await waitForText(advice);
});
