import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys({ pace: 'usual' });

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).click();
const act = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));

async function ring(door: string) {
  const lock = allLocks(journey.world).find((one) => lockLabel(one).startsWith(door))?.serial;
  await act('standAtLock', { lock });
  await act('ring', { way: 'photo' });
}

/** Somebody rings, and Robin taps the notification. */
async function answer(door: string) {
  const { page, world } = journey;
  await ring(door);
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await act('tapNotification', { notice });
  await page.getByText('呼叫已接通，是否开锁？').waitFor();
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
});

test('Robin lets a visitor in with a password', async () => {
  const { page, world } = journey;
  await answer('Front door');
  await press('开锁');
  for (const digit of '246810') {
    await press(digit);
  }
  await page.getByText('远程开锁成功').waitFor();
  await world.events.next('world', ({ title }) => title === 'The Z3R lock opens');
  // The screen closes by itself.
  await page.getByText("Robin's device").waitFor();
});

test('Robin expects somebody, and sends them away', async () => {
  const { page, world } = journey;
  await press(/^Garage/);
  await press('Remote Unlock');
  await press('进入远程开锁模式');
  await page.getByText('等待门锁远程呼叫中...').waitFor();
  await ring('Garage');
  await press('拒绝');
  await world.events.next('call', ({ title }) => title === 'OPT_REMOTE_UNLOCK_TASK_VKM');
  await page.getByText('进入远程开锁模式').waitFor();
});

test('Leo opens before Robin has decided', async () => {
  const { page } = journey;
  await answer('Studio');
  await act('endVisit', { ending: 'opened' });
  await page.getByText('Leo远程开锁成功').waitFor();
  await press('OK');
  await page.getByText("Robin's device").waitFor();
});
