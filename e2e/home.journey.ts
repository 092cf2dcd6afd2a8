import { JPushType } from '@orsel/cloud/push/JPushType';
import { runAction } from '@simulator/actions/runAction';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys({ pace: 'usual' });

const card = (name: string) => journey.page.getByRole('button', { name: new RegExp(`^${name}`) });

async function comeHome() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await card('Front door, Online').waitFor();
}

test('the devices are there without a network, change with a push, and can be given up', async () => {
  await comeHome();
  const { world } = journey;
  world.phone.online = false;
  await journey.restartApp();
  const { page } = journey;
  await card('Front door, Online').waitFor();
  await page.getByText('The network connection is abnormal').first().waitFor();

  world.phone.online = true;
  const robin = world.account('13800000001', { nickName: 'Robin' });
  const [{ sn = '' } = {}] = robin.cardRows();
  robin.deviceNames.set(sn, 'Old door');
  world.phone.receiveMessage({ type: JPushType.JPUSH_LOCK_RECORD, data: '' });
  await card('Old door, Online').waitFor();
  const data = 'The battery is almost empty.';
  world.phone.receiveMessage({ type: JPushType.JPUSH_LOCK_NOT_ENOUGH_POWER, data });
  await page.getByRole('dialog', { name: 'Lock Notice' }).getByText(data).waitFor();
  await page.getByRole('button', { name: 'OK' }).click();

  // On a small phone the menu lies where the answers come: a double tap must not give one.
  await page.setViewportSize({ width: 320, height: 568 });
  // So long that a busy machine takes it for no mere press.
  await card('Holiday home, Online').click({ delay: 1500 });
  await page.getByRole('menuitem', { name: 'Delete Device' }).dblclick({ delay: 50 });
  await page.getByRole('button', { name: 'OK' }).dblclick({ delay: 50 });
  await card('Holiday home').waitFor({ state: 'detached' });
  await card('Guest house').waitFor();
});

test('a visitor who rings is one tap away, whether or not the app runs', async () => {
  await comeHome();
  const { world } = journey;
  const unlocking = () => journey.page.getByText('远程开锁').first();
  await runAction(world, 'ring', '');
  const { notice = '' } = await world.events.next('push', (event) => event.notice !== undefined);
  world.phone.tapNotification(notice);
  await unlocking().waitFor();

  await journey.page.close();
  await runAction(world, 'ring', '');
  world.phone.tapNotification(notice);
  await journey.restartApp();
  await unlocking().waitFor();
});
