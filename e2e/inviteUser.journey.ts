import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).click();
/** By the arrow of the screen in front. */
const back = () => journey.page.getByLabel('Return').last().click();

test('Robin invites a lock user by phone number, and the lock takes them', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  await press(/^Front door/);
  await press(/^Users/);
  await press('小美');
  await press(/^APP/);
  await page.getByPlaceholder('Please enter your phone number').fill('13900000002');
  await press('OK');
  for (const digit of '246810') {
    await press(digit);
  }
  await page.getByText('Waiting for lock to add').waitFor();
  // The lock is awake and calls its cloud a few seconds later.
  await page.getByText('Share Success').waitFor();
  const guest = world.account('13900000002');
  expect(guest.devices).toHaveLength(1);
});

test('Robin reads what happened at two locks, renames one and gives it up', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  await press(/^Workshop/);
  await page.getByText('More', { exact: true }).click();
  await page.getByText('卡扣钥匙开锁').waitFor();
  await back();
  await back();

  await press(/^Studio/);
  await page.getByText('More', { exact: true }).click();
  await page.getByText('访客').waitFor();
  await page.getByRole('tab', { name: '报警记录' }).click();
  await page.getByText('智能锁被撬').waitFor();
  await back();

  await press('Device Information');
  await press(/^设备名称/);
  await page.getByRole('textbox').fill('Old studio');
  await press('Save');
  await press(/^设备名称.*Old studio/);
  await back();
  await back();
  await page.getByRole('heading', { name: 'Old studio' }).waitFor();
  await press('Device Information');
  await press('删除门锁');
  await press('确定');
  await page.getByRole('button', { name: /^Old studio/ }).waitFor({ state: 'detached' });
  await press(/^Workshop/);
});
