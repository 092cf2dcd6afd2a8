import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { chooseModel } from './support/chooseModel';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string) => journey.page.getByRole('button', { name, exact: true }).click();

const typeDigits = async (digits: string) => {
  for (const digit of digits) {
    await press(digit);
  }
};

/** Joins the lock's hotspot and enters the password of the home network. */
async function connectToNewLock() {
  const { page, world } = journey;
  await chooseModel(journey, 'Tolvin L7/L7X');
  await press('Start Configuration');
  await press('OK');
  await page.getByText('Go to Wi-Fi page').waitFor();
  world.phone.appState = 'background';
  await runAction(world, 'joinNetwork', '{}');
  world.phone.appState = 'active';
  await page.getByPlaceholder('请输入 Wi-Fi 密码').fill('maple-12');
  await press('下一步');
}

beforeEach(async () => {
  journey.world.account('13800000001', { nickName: 'Robin' });
  await startSignedIn(journey);
});

test('connects a new lock to the home network, and creates a working temporary password', async () => {
  const { page, world } = journey;
  // Simulates a new lock, just out of its box.
  await runAction(world, 'unpackLock', '{"model":"L7/L7X"}');
  await connectToNewLock();
  // The app requires the new password twice.
  await typeDigits('246810246810');
  await page.getByText('完成！').waitFor();
  await page.getByRole('button', { name: /^L7 .*Online/ }).click();

  await press('Temporary Password');
  await press('创建临时密码');
  await typeDigits('246810');
  await press('生成临时密码');
  const password = await page.getByText(/^(\d{4}\s*){3}$/).textContent();
  const { body } = await runAction(world, 'typePassword', JSON.stringify({ password }));
  expect(JSON.parse(String(body))).toEqual({ opens: true });
});

test('adds a new lock on the second attempt if its keys could not be saved at first', async () => {
  const { world } = journey;
  await runAction(world, 'unpackLock', '{"model":"L7/L7X"}');
  faults(world).set('SAVE_LOCK_USER_AUTH_INFO', { unreachable: true });
  await connectToNewLock();
  await typeDigits('246810246810');
  await journey.page.waitForRequest(/auth\/save/);
  await journey.restartApp();
  faults(world).clear();

  await runAction(world, 'openLockNetwork', '');
  // The lock already has a password, so the app doesn't request a new one.
  await connectToNewLock();
  await journey.page.getByRole('button', { name: /^L7 .*Online/ }).waitFor();
});
