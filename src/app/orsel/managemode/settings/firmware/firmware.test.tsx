/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { strings } from '@orsel/i18n/strings';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { waitUntil } from '@orsel/testing/waitUntil';
import { unlockWithFinger } from '@simulator/devices/lock/atDoor';
import type { LockFaults } from '@simulator/devices/lock/LockFaults';
import { simulatedWorld } from '@simulator/testing';
import { pace } from '@simulator/world/Pace';
import { LMLockVersionPage } from './LMLockVersionPage';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

async function offerUpgrade() {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' }, (newLock) => {
    newLock.newFirmware = [2, 0, 4310];
  });
  const screen = openScreen(LMLockVersionPage, {});
  await screen.waitForText(/电池更耐用/);
  await screen.waitForText('2.0.4310');
  return { lock, ...screen };
}

async function upgrade(lockFaults: LockFaults = {}) {
  const { lock, ...screen } = await offerUpgrade();
  lock.faults = lockFaults;
  await screen.press('升级');
  await screen.press('立即升级');
  return { lock, ...screen };
}

const countdownNavigation = ['reset', ['mainPage'], ['lockUpgradeRecovery', { action: 'upgrade' }]];

test.each<[string, LockFaults, number]>([
  ['installs new firmware', {}, 2],
  ['keeps its firmware if it loses power during the upgrade', { losesPower: true }, 1],
])('a lock %s, and still unlocks', async (_, lockFaults, majorVersion) => {
  const { lock, expectNavigation } = await upgrade(lockFaults);
  await expectNavigation(...countdownNavigation);
  simulated.world.clock.advance(2000);
  expect([lock.firmware[0], lock.isConnected]).toEqual([majorVersion, false]);
  unlockWithFinger(lock);
  expect(lock.isOpen).toBe(true);
});

test('upgrades a lock that answers slowly', async () => {
  const { lock, expectNavigation, press } = await offerUpgrade();
  freezeTime();
  // Each answer takes six seconds.
  jest.spyOn(pace(simulated.world), 'timeFor').mockReturnValue(6000);
  await press('升级');
  await press('立即升级');
  await fastForward(expectNavigation(...countdownNavigation));
  await fastForward(waitUntil(() => lock.firmware[0] === 2));
});

test("doesn't open the countdown if the lock refuses the upgrade", async () => {
  const { lock, waitForText, navigationCalls } = await upgrade({
    refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED',
  });
  await waitForText(strings('errorMessage.optError'));
  // The fault is cleared when the lock refuses the command.
  await waitUntil(() => !lock.faults.refuse);
  expect(navigationCalls).not.toContainEqual(countdownNavigation);
});
