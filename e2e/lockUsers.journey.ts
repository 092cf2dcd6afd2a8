import { JPushType } from '@orsel/cloud/push/JPushType';
import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { applyAccessChanges } from '@simulator/cloud/locks/accessChanges';
import type { GeneralLock } from '@simulator/devices/general/GeneralLock';
import { allGeneralLocks, asGeneralLock } from '@simulator/devices/general/generalLocks';
import { unlockWithCard } from '@simulator/devices/lock/atDoor';
import { Lock } from '@simulator/devices/lock/Lock';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).click();
const waitForText = (text: string) => journey.page.getByText(text).last().waitFor();

async function typeDigits(password: string) {
  for (const digit of password) {
    await press(digit);
  }
}

async function openUsers(name: string): Promise<Lock> {
  const lock = allLocks(journey.world).find((one) => lockLabel(one).startsWith(name));
  if (!(lock instanceof Lock)) {
    throw new Error(`"${name}" is not a lock with its own users`);
  }
  await press(new RegExp(`^${name}`));
  await press(/^Users/);
  return lock;
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
});

test('lets the user undo disabling a key until the lock fetches the change', async () => {
  const lock = await openUsers('Workshop');
  const canUnlock = () => {
    const previousCount = lock.unlocks.length;
    unlockWithCard(lock);
    return lock.unlocks.length > previousCount;
  };
  await press('Me');
  await press(/^Key ring/);
  const disable = async () => {
    await press('禁用');
    await press('确定');
    await typeDigits('135790');
    await waitForText('（等待门锁禁用中）');
  };
  await disable();
  expect(canUnlock()).toBe(true);
  await press('撤销禁用');
  await press('立即撤销');
  await waitForText('撤销禁用成功');
  // The cloud has no changes left for the lock.
  expect(applyAccessChanges(lock)).toBe(0);

  await disable();
  applyAccessChanges(lock);
  await waitForText("Key ring can't open the door any more.");
  await press('OK');
  await waitForText('（已禁用）');
  expect(canUnlock()).toBe(false);
});

test('pauses a user, and ignores pushes from other locks', async () => {
  const { world } = journey;
  const lock = await openUsers('Front door');
  const mei = lock.findUser(2);
  if (mei) {
    mei.password = '975310';
  }
  expect(typePassword(lock, '975310')).toBe(true);

  const sendPhoneAddedPush = (generalLock: GeneralLock | undefined) =>
    generalLock?.sendPush(JPushType.JPUSH_GENERAL_LOCK_REMOTE_ADD_PHONE_NUMBER, '', {
      extData: JSON.stringify({ result: 0, phoneNumber: '13800000009' }),
    });
  // A push from another lock must not open a popup, which would block the next presses.
  sendPhoneAddedPush(allGeneralLocks(world).find((generalLock) => generalLock.lock !== lock));
  await press('小美');
  await press('Edit');
  await press('Pause');
  await press('OK');
  await typeDigits('246810');
  await waitForText('Waiting for lock to pause');
  await waitForText("小美 can't open the door any more.");
  await press('OK');
  // The user stays paused, because the confirmation is cancelled.
  await press('Resume');
  await press('Cancel');
  expect(typePassword(lock, '975310')).toBe(false);

  sendPhoneAddedPush(asGeneralLock(lock));
  await waitForText('Share Success');
});
