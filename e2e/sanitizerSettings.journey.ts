import { runAction } from '@simulator/actions/runAction';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const DAY = 24 * 60 * 60 * 1000;

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const shows = (text: string) => journey.page.getByText(text, { exact: true }).last().waitFor();

async function openSettings() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await press(/^Living-room air/);
  await shows('Connected');
  await press(/^Settings/);
  await shows('Power-up Status Setting');
}

test('the sanitizer switches itself off at the time that was set, and its settings close', async () => {
  const { page, world } = journey;
  await openSettings();
  await press('Timing Switch Setting');
  await press('Add');
  await press(/^Power-off Time/);
  // The picker begins at the present time of day.
  await press('OK');
  await press('Save');
  await page.getByRole('switch', { checked: true }).waitFor();
  await shows('Power off | only once');

  world.clock.advance(DAY);
  await shows('Device is powered off');
  await page.getByText('Timing Switch Setting').waitFor({ state: 'detached' });
  expect(sanitizerRegistry(world).current?.isOn).toBe(false);
});

test('what the sanitizer refuses goes back to where it was', async () => {
  const { page, world } = journey;
  await openSettings();
  await press('Power-up Status Setting');
  const returns = page.getByRole('switch');
  await returns.and(page.locator(':not([aria-disabled=true])')).waitFor();
  await runAction(world, 'chooseSanitizerMood', JSON.stringify({ mood: 'refuses' }));
  await returns.click();
  await shows('Fail');
  expect(await returns.isChecked()).toBe(false);
  await returns.click();
  await shows('Success');
  expect(await returns.isChecked()).toBe(true);
});
