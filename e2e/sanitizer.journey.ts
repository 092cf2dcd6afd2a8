import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const button = (name: string | RegExp) => journey.page.getByRole('button', { name, exact: true });
/** A switch that is on. */
const isOn = (name: string) => journey.page.getByRole('switch', { name, checked: true }).waitFor();
const press = (name: string) => journey.page.getByRole('switch', { name }).click();
/** Presses a mode until it is chosen: soon after another press the tile takes this one for a double tap. */
async function choose(name: string) {
  const chosen = journey.page.getByRole('switch', { name, checked: true });
  while ((await chosen.count()) === 0) {
    await press(name);
  }
}
const shows = (text: string) => journey.page.getByText(text, { exact: true }).first().waitFor();
const act = (name: string, fields = {}) => runAction(journey.world, name, JSON.stringify(fields));

async function openSanitizer() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await button(/^Living-room air/).click();
  await shows('Connected');
  const { current } = sanitizerRegistry(journey.world);
  if (current?.row.nickname !== 'Living-room air') {
    throw new Error('Somebody looks at another sanitizer');
  }
  return current;
}

test('the air is seen to get worse, and the mode changes near the sanitizer and from afar', async () => {
  const sanitizer = await openSanitizer();
  await act('spoilAir');
  await shows('Very Unhealthy');
  await journey.page.getByText('The indoor air is seriously exceeding').waitFor();
  await press('Disinfection');
  await isOn('Disinfection');
  await waitUntil(() => sanitizer.mode === ble.DEVICE_WORK_MODE_XIAODU);

  await act('placePhone', { place: 'away' });
  await shows('Powered On');
  await choose('Detection');
  await shows('Close');
  expect(sanitizer.mode).toBe(ble.DEVICE_WORK_MODE_JIANCE);
  await act('placePhone', { place: 'near' });
  await shows('Connected');
});

test('a sanitizer is shared with somebody, and taken back', async () => {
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
