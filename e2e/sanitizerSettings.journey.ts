import { runAction } from '@simulator/actions/runAction';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const DAY_MS = 24 * 60 * 60 * 1000;

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const waitForText = (text: string) =>
  journey.page.getByText(text, { exact: true }).last().waitFor();

async function openSettings() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await press(/^Living-room air/);
  await waitForText('Connected');
  await press(/^Settings/);
  await waitForText('Power-up Status Setting');
}

test('closes the settings when a schedule turns the sanitizer off', async () => {
  const { page, world } = journey;
  await openSettings();
  await press('Timing Switch Setting');
  await press('Add');
  await press(/^Power-off Time/);
  // The picker starts at the current time, so the schedule runs one day later.
  await press('OK');
  await press('Save');
  await page.getByRole('switch', { checked: true }).waitFor();
  await waitForText('Power off | only once');

  world.clock.advance(DAY_MS);
  await waitForText('Device is powered off');
  await page.getByText('Timing Switch Setting').waitFor({ state: 'detached' });
  expect(sanitizerRegistry(world).current?.isOn).toBe(false);
});

test('resets a switch when the sanitizer rejects the change', async () => {
  const { page, world } = journey;
  await openSettings();
  await press('Power-up Status Setting');
  const powerUpSwitch = page.getByRole('switch');
  await powerUpSwitch.and(page.locator(':not([aria-disabled=true])')).waitFor();
  // Only the next change is rejected.
  await runAction(world, 'chooseSanitizerMood', JSON.stringify({ mood: 'refuses' }));
  await powerUpSwitch.click();
  await waitForText('Fail');
  expect(await powerUpSwitch.isChecked()).toBe(false);
  await powerUpSwitch.click();
  await waitForText('Success');
  expect(await powerUpSwitch.isChecked()).toBe(true);
});
