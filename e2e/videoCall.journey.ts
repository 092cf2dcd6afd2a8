import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { goBack } from './support/goBack';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).click();
const simulate = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));
const waitForEvent = (title: string) =>
  journey.world.events.next('world', (event) => event.title === title);

async function openVideoCall() {
  const { page, world } = journey;
  const serial = allLocks(world).find((one) => lockLabel(one).startsWith('Front door'))?.serial;
  await simulate('standAtLock', { lock: serial });
  await simulate('ring', { ringType: 'video' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await simulate('tapNotification', { notice });
  await page.getByText('有视频对讲请求...').waitFor();
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
});

test('talks to a visitor and unlocks the door', async () => {
  const { page } = journey;
  await openVideoCall();
  await press('接听');
  await waitForEvent('The microphone is on');
  await press('开锁');
  for (const digit of '246810') {
    await press(digit);
  }
  await page.getByText('远程开锁成功').waitFor();
  await waitForEvent('The Z3R lock opens');
  // The screen closes automatically.
  await waitForEvent('The phone has left the video call');
  await page.getByText("Robin's device").waitFor();
});

test('ends the call when the visitor leaves, and accepts the next call', async () => {
  const { page, world } = journey;
  await openVideoCall();
  await press('接听');
  await waitForEvent('The microphone is on');
  // The app takes the call with this request, which fails if the visitor has already left.
  await world.events.next('call', ({ title }) => title === 'OPT_REMOTE_UNLOCK_TASK_VKM');
  await simulate('endVisit', { ending: 'left' });
  await page.getByText('门锁已取消远程开锁请求').waitFor();
  await waitForEvent('The phone has left the video call');
  await press('OK');
  await openVideoCall();
  await press('接听');
  await page.getByText('00:01').waitFor();
});

test('uploads a picture of the visitor if the user does not answer', async () => {
  const { page, world } = journey;
  await openVideoCall();
  // The app requests a token to upload the picture.
  await world.events.next('call', ({ title }) => title.startsWith('GENERAL_LOCK_GET_DEVICE_SNAP'));
  await goBack(journey);
  await waitForEvent('The phone has left the video call');
  await page.getByText("Robin's device").waitFor();
});

test('shows the live view of a lock, and turns off its light', async () => {
  const { page } = journey;
  await press(/^Front door/);
  await press('Live View');
  await press('监控');
  await press('补光：开');
  await page.getByText('补光：关').waitFor();
  await press('退出');
  await waitForEvent('The phone has left the video call');
  await page.getByText('Live View').waitFor();
});
