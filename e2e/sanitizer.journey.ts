import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const button = (name: string | RegExp) => journey.page.getByRole('button', { name, exact: true });
const waitUntilOn = (name: string) =>
  journey.page.getByRole('switch', { name, checked: true }).waitFor();
const pressSwitch = (name: string) => journey.page.getByRole('switch', { name }).click();
/** Repeats the press until the mode is selected, because the app ignores presses in quick succession. */
async function selectMode(name: string) {
  const selected = journey.page.getByRole('switch', { name, checked: true });
  while ((await selected.count()) === 0) {
    await pressSwitch(name);
  }
}
const waitForText = (text: string) =>
  journey.page.getByText(text, { exact: true }).first().waitFor();
const simulate = (name: string, fields = {}) =>
  runAction(journey.world, name, JSON.stringify(fields));

async function openSanitizer() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await button(/^Living-room air/).click();
  await waitForText('Connected');
  // Simulated actions such as "spoilAir" apply to the current sanitizer.
  const { current } = sanitizerRegistry(journey.world);
  if (current?.row.nickname !== 'Living-room air') {
    throw new Error('Another sanitizer is selected');
  }
  return current;
}

test('shows poor air quality, and changes the mode over Bluetooth and remotely', async () => {
  const sanitizer = await openSanitizer();
  await simulate('spoilAir');
  await waitForText('Very Unhealthy');
  await journey.page.getByText('The indoor air is seriously exceeding').waitFor();
  await pressSwitch('Disinfection');
  await waitUntilOn('Disinfection');
  await waitUntil(() => sanitizer.mode === ble.DEVICE_WORK_MODE_XIAODU);

  await simulate('placePhone', { place: 'away' });
  await waitForText('Powered On');
  await selectMode('Detection');
  // "Close" is the ion level, which is off in this mode.
  await waitForText('Close');
  expect(sanitizer.mode).toBe(ble.DEVICE_WORK_MODE_JIANCE);
  await simulate('placePhone', { place: 'near' });
  await waitForText('Connected');
});

test('shares a sanitizer with another user and removes that user again', async () => {
  await openSanitizer();
  const { page, world } = journey;
  await button(/^Users/).click();
  await button('Add User').click();
  await page.getByPlaceholder('Please enter the phone number').fill('13900000002');
  await button('Add').click();
  await page.getByText('User Information').last().waitFor();
  const friend = world.account('13900000002');
  expect(friend.cardRows()).toHaveLength(1);

  await button('Delete').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await page.getByText('User Information').waitFor({ state: 'detached' });
  await button('Me(Administrator)').waitFor();
  expect(friend.cardRows()).toEqual([]);
});
