import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { goBack } from './support/goBack';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).click();

test('invites a lock user by phone number', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  await press(/^Front door/);
  await press(/^Users/);
  await press('小美');
  await press(/^APP/);
  await page.getByPlaceholder('Please enter your phone number').fill('13900000002');
  await press('OK');
  // The signed-in user's password on the lock.
  for (const digit of '246810') {
    await press(digit);
  }
  await page.getByText('Waiting for lock to add').waitFor();
  await page.getByText('Share Success').waitFor();
  const guest = world.account('13900000002');
  expect(guest.devices).toHaveLength(1);
});

test('shows the records of two locks, then renames and removes one', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  await press(/^Workshop/);
  await page.getByText('More', { exact: true }).click();
  await page.getByText('卡扣钥匙开锁').waitFor();
  await goBack(journey);
  await goBack(journey);

  await press(/^Studio/);
  await page.getByText('More', { exact: true }).click();
  await page.getByText('访客').waitFor();
  await page.getByRole('tab', { name: '报警记录' }).click();
  await page.getByText('智能锁被撬').waitFor();
  await goBack(journey);

  await press('Device Information');
  await press(/^设备名称/);
  await page.getByRole('textbox').fill('Old studio');
  await press('Save');
  await press(/^设备名称.*Old studio/);
  await goBack(journey);
  await goBack(journey);
  await page.getByRole('heading', { name: 'Old studio' }).waitFor();
  await press('Device Information');
  await press('删除门锁');
  await press('确定');
  await page.getByRole('button', { name: /^Old studio/ }).waitFor({ state: 'detached' });
  // The other lock is still there.
  await press(/^Workshop/);
});
