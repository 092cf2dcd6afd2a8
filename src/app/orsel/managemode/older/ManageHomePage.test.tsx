/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { openScreen } from '@orsel/testing/openScreen';
import { simulatedWorld } from '@simulator/testing';
import { ManageHomePage } from './ManageHomePage';

const simulated = simulatedWorld();

test('shows a tile for adding keys if the lock has no log', async () => {
  const { deviceProfile } = await enterManagementMode(simulated.world, { model: 'F8C' });
  const { press, waitForText, expectNavigation } = openScreen(ManageHomePage, { deviceProfile });
  await waitForText('电量正常');
  await press('授权');
  await expectNavigation('navigate', 'selectAddKey');
});
