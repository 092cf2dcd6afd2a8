import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

// Responses take as long as real ones, and don't always arrive in order.
const journey = setUpJourney({ pace: 'usual' });

test('shows the records of one day, and saves the picture of an alarm', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  await page.getByRole('button', { name: /^Front door/ }).click();
  await page.getByText('More', { exact: true }).click();

  await page.getByRole('button', { name: 'Select Time' }).click();
  const today = new Date(world.clock.now());
  const yesterday = new Date(today.getFullYear(), today.getMonth(), today.getDate() - 1);
  if (yesterday.getMonth() !== today.getMonth()) {
    const name = yesterday.toLocaleDateString('en', { year: 'numeric', month: 'short' });
    await page.getByRole('button', { name }).click();
  }
  const name = yesterday.toLocaleDateString('en', { dateStyle: 'full' });
  await page.getByRole('radio', { name }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  // The list of a single day is short enough to show its end.
  await page.getByText('No more data').waitFor();
  await page.getByRole('button', { name: 'All days' }).click();
  await page.getByText('No more data').waitFor({ state: 'detached' });

  await page.getByRole('tab', { name: 'ALARM' }).click();
  await page.getByRole('button', { name: 'Theft Risk Alarm' }).click();
  // The viewer contains the pictures of both alarms. This one is the second.
  await page.getByText('2/2').waitFor();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Saved to album').waitFor();
});
