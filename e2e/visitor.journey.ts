import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

// Responses take as long as real ones, and don't always arrive in order.
const journey = setUpJourney({ pace: 'usual' });

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).click();
const simulate = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));

async function ring(door: string) {
  const serial = allLocks(journey.world).find((one) => lockLabel(one).startsWith(door))?.serial;
  await simulate('standAtLock', { lock: serial });
  await simulate('ring', { ringType: 'photo' });
}

async function openVisitor(door: string) {
  const { page, world } = journey;
  await ring(door);
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await simulate('tapNotification', { notice });
  await page.getByText('呼叫已接通，是否开锁？').waitFor();
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
});

test('unlocks the door for a visitor with a password', async () => {
  const { page, world } = journey;
  await openVisitor('Front door');
  await press('开锁');
  for (const digit of '246810') {
    await press(digit);
  }
  await page.getByText('远程开锁成功').waitFor();
  await world.events.next('world', ({ title }) => title === 'The Z3R lock opens');
  // The screen closes automatically.
  await page.getByText("Robin's device").waitFor();
});

test('waits for a visitor to ring, and rejects the visit', async () => {
  const { page, world } = journey;
  await press(/^Garage/);
  await press('Remote Unlock');
  await press('进入远程开锁模式');
  await page.getByText('等待门锁远程呼叫中...').waitFor();
  await ring('Garage');
  await press('拒绝');
  // Refusals are sent with the same call as unlocking.
  await world.events.next('call', ({ title }) => title === 'OPT_REMOTE_UNLOCK_TASK_VKM');
  await page.getByText('进入远程开锁模式').waitFor();
});

test('reports that another user has already unlocked the door', async () => {
  const { page } = journey;
  await openVisitor('Studio');
  await simulate('endVisit', { ending: 'opened' });
  await page.getByText('Leo远程开锁成功').waitFor();
  await press('OK');
  await page.getByText("Robin's device").waitFor();
});
