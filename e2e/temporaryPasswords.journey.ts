import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { HOUR } from '@simulator/world/Clock';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { goBack } from './support/goBack';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string) => journey.page.getByRole('button', { name, exact: true }).click();

/** Starts and ends on the home screen. `lockPassword` is an existing password of the lock. */
async function createPassword(lockName: string, lockPassword: string, isOneTime = false) {
  const { page } = journey;
  await page.getByRole('button', { name: new RegExp(`^${lockName}`) }).click();
  await press('Temporary Password');
  await press('创建临时密码');
  for (const digit of lockPassword) {
    await press(digit);
  }
  if (isOneTime) {
    await page.getByRole('switch', { name: '一次性密码' }).click();
  }
  await press('生成临时密码');
  const password = (await page.getByText(/^(\d{4}\s*){3}$/).textContent()) ?? '';
  await goBack(journey);
  await goBack(journey);
  return password;
}

async function opensDoor(lockName: string, password: string): Promise<boolean> {
  const { world } = journey;
  const serial = allLocks(world).find((one) => lockLabel(one).startsWith(lockName))?.serial;
  await runAction(world, 'standAtLock', JSON.stringify({ lock: serial }));
  const { body } = await runAction(world, 'typePassword', JSON.stringify({ password }));
  return JSON.parse(String(body)).opens;
}

test('creates temporary passwords for each type of lock, and lets them expire', async () => {
  const { world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  const oneTimePassword = await createPassword('Front door', '246810', /* isOneTime */ true);
  expect([
    await opensDoor('Front door', oneTimePassword),
    await opensDoor('Front door', oneTimePassword),
  ]).toEqual([true, false]);
  const passwords: (readonly [lockName: string, password: string])[] = [];
  for (const [lockName, lockPassword] of [
    ['Front door', '246810'],
    ['Holiday home', '135790'],
    ['Studio', '246810'],
  ] as const) {
    const password = await createPassword(lockName, lockPassword);
    expect([await opensDoor(lockName, password), await opensDoor(lockName, password)]).toEqual([
      true,
      true,
    ]);
    passwords.push([lockName, password]);
  }
  // By default, temporary passwords are valid for half an hour.
  world.clock.advance(HOUR);
  for (const [lockName, password] of passwords) {
    expect(await opensDoor(lockName, password)).toBe(false);
    expect(world.phone.log.join()).not.toContain(password.replace(/\s/g, ''));
  }
});
