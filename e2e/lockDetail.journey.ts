import { furnishSample } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys({ pace: 'usual' });

test('a lock is seen locked, opens to the phone and has a record of it', async () => {
  const { page, world } = journey;
  furnishSample(world);
  await startSignedIn(journey);
  await page.getByRole('button', { name: /^Holiday home/ }).click();
  await page.getByText('Locked', { exact: true }).waitFor();
  // The last three records: one by this phone, and it is the oldest.
  const byPhone = page.getByText('手机蓝牙开锁');
  const oldest = (await byPhone.textContent()) ?? '';

  await page.getByRole('button', { name: '蓝牙开锁' }).click();
  await page.getByText('Unlock successful').waitFor();
  await page.getByText('Unlocked', { exact: true }).waitFor();
  await page.getByText(oldest).waitFor({ state: 'detached' });
  await byPhone.waitFor();
  await page.getByText('Locked', { exact: true }).waitFor();
});
