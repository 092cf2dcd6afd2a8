import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { android, ios } from '@simulator/phone/kinds';
import { journeys } from './support/journey';
import { signIn } from './support/signIn';

const journey = journeys();

const press = (name: string) => journey.page.getByRole('button', { name, exact: true }).click();

const type = async (digits: string) => {
  for (const digit of digits) {
    await press(digit);
  }
};

/** From the "+" of the home screen. */
async function choose(model: string) {
  const { page } = journey;
  await page.getByRole('button', { name: 'Add a Device' }).first().click();
  await page.getByRole('menuitem', { name: 'Add a Device' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: model }).click();
}

/** Until the lock is to be told its home network. */
async function joinLock() {
  const { page, world } = journey;
  await choose('Tolvin L7/L7X');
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
  await signIn(journey);
});

test('a new lock is put on the network at home, and opens its door', async () => {
  const { page, world } = journey;
  await runAction(world, 'unpackLock', '{"model":"L7/L7X"}');
  await joinLock();
  await type('246810246810');
  await page.getByText('完成！').waitFor();
  await page.getByRole('button', { name: /^L7 .*Online/ }).click();

  await press('Temporary Password');
  await press('创建临时密码');
  await type('246810');
  await press('生成临时密码');
  const password = await page.getByText(/^(\d{4}\s*){3}$/).textContent();
  const { body } = await runAction(world, 'typePassword', JSON.stringify({ password }));
  expect(JSON.parse(String(body))).toEqual({ opens: true });
});

test('its keys are not lost when the network goes before the account has them all', async () => {
  const { world } = journey;
  await runAction(world, 'unpackLock', '{"model":"L7/L7X"}');
  faults(world).set('SAVE_LOCK_USER_AUTH_INFO', { unreachable: true });
  await joinLock();
  await type('246810246810');
  await journey.page.waitForRequest(/auth\/save/);
  await journey.restartApp();
  faults(world).clear();

  await runAction(world, 'openLockNetwork', '');
  // The lock has its password already.
  await joinLock();
  await journey.page.getByRole('button', { name: /^L7 .*Online/ }).waitFor();
});

test.each([
  ['D9', android],
  ['B3', ios],
])('the phone becomes a key of a %s over Bluetooth', async (model, kind) => {
  const { world } = journey;
  world.phone.facts = kind;
  await journey.restartApp();
  await choose(`Tolvin ${model}`);
  await press('Start');
  await runAction(world, 'unpackLock', JSON.stringify({ model }));
  const { page } = journey;
  await page.getByText('Device authorization successful').waitFor();
  await press('Complete');
  await page.frameLocator('iframe').getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: new RegExp(`^${model} .*Online`) }).click();
  await press('蓝牙开锁');
  await page.getByText('Unlock successful').waitFor();
});
