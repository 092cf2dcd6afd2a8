import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).click();
const act = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));
const happens = (title: string) =>
  journey.world.events.next('world', (event) => event.title === title);

/** Somebody calls from the front door, and Robin taps the notification. */
async function seeVisitor() {
  const { page, world } = journey;
  const lock = allLocks(world).find((one) => lockLabel(one).startsWith('Front door'))?.serial;
  await act('standAtLock', { lock });
  await act('ring', { way: 'video' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await act('tapNotification', { notice });
  await page.getByText('有视频对讲请求...').waitFor();
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
});

test('Robin talks to a visitor and lets them in', async () => {
  const { page } = journey;
  await seeVisitor();
  await press('接听');
  await happens('The door hears the phone');
  await press('开锁');
  for (const digit of '246810') {
    await press(digit);
  }
  await page.getByText('远程开锁成功').waitFor();
  await happens('The Z3R lock opens');
  // The screen closes by itself.
  await happens('The phone has left the video call');
  await page.getByText("Robin's device").waitFor();
});

test('the visitor goes away while Robin talks to them, and the next call works', async () => {
  const { page, world } = journey;
  await seeVisitor();
  await press('接听');
  await happens('The door hears the phone');
  // Until the cloud knows that Robin has answered, there is nobody whose call could end.
  await world.events.next('call', ({ title }) => title === 'OPT_REMOTE_UNLOCK_TASK_VKM');
  await act('endVisit', { ending: 'left' });
  await page.getByText('门锁已取消远程开锁请求').waitFor();
  await happens('The phone has left the video call');
  await press('OK');
  await seeVisitor();
  await press('接听');
  await page.getByText('00:01').waitFor();
});

test('Robin looks who it is, which the record keeps, and does not answer', async () => {
  const { page, world } = journey;
  await seeVisitor();
  await world.events.next('call', ({ title }) => title.startsWith('GENERAL_LOCK_GET_DEVICE_SNAP'));
  await press('Return');
  await happens('The phone has left the video call');
  await page.getByText("Robin's device").waitFor();
});

test('Robin looks through the camera of the front door, with and without light', async () => {
  const { page } = journey;
  await press(/^Front door/);
  await press('Live View');
  await press('监控');
  await press('补光：开');
  await page.getByText('补光：关').waitFor();
  await press('退出');
  await happens('The phone has left the video call');
  await page.getByText('Live View').waitFor();
});
