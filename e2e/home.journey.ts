import { JPushType } from '@orsel/cloud/push/JPushType';
import { runAction } from '@simulator/actions/runAction';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

// Responses take as long as real ones, and don't always arrive in order.
const journey = setUpJourney({ pace: 'usual' });

const card = (name: string) => journey.page.getByRole('button', { name: new RegExp(`^${name}`) });

async function openHome() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await card('Front door, Online').waitFor();
}

test('shows the devices while the phone is offline, updates them after a push, and removes one', async () => {
  await openHome();
  const { world } = journey;
  world.phone.online = false;
  await journey.restartApp();
  const { page } = journey;
  await card('Front door, Online').waitFor();
  await page.getByText('The network connection is abnormal').first().waitFor();

  world.phone.online = true;
  const robin = world.account('13800000001', { nickName: 'Robin' });
  const [{ sn: frontDoorSerial = '' } = {}] = robin.cardRows();
  robin.deviceNames.set(frontDoorSerial, 'Old door');
  world.phone.receiveMessage({ type: JPushType.JPUSH_LOCK_RECORD, data: '' });
  await card('Old door, Online').waitFor();
  const text = 'The battery is almost empty.';
  world.phone.receiveMessage({ type: JPushType.JPUSH_LOCK_NOT_ENOUGH_POWER, data: text });
  await page.getByRole('dialog', { name: 'Lock Notice' }).getByText(text).waitFor();
  await page.getByRole('button', { name: 'OK' }).click();

  // On a small phone, the popup's buttons appear where the menu was. The second tap must not hit them.
  await page.setViewportSize({ width: 320, height: 568 });
  // A long press, with enough time for a busy machine.
  await card('Holiday home, Online').click({ delay: 1500 });
  await page.getByRole('menuitem', { name: 'Delete Device' }).dblclick({ delay: 50 });
  await page.getByRole('button', { name: 'OK' }).dblclick({ delay: 50 });
  await card('Holiday home').waitFor({ state: 'detached' });
  await card('Guest house').waitFor();
});

test('opens the visitor screen from a notification, even if the app was closed', async () => {
  await openHome();
  const { world } = journey;
  const visitorScreen = () => journey.page.getByText('远程开锁').first();
  await runAction(world, 'ring', '');
  const { notice = '' } = await world.events.next('push', (event) => event.notice !== undefined);
  world.phone.tapNotification(notice);
  await visitorScreen().waitFor();

  await journey.page.close();
  await runAction(world, 'ring', '');
  // The second notification has the same payload as the first.
  world.phone.tapNotification(notice);
  await journey.restartApp();
  await visitorScreen().waitFor();
});
