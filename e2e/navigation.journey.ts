import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const button = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last();
const simulate = (name: string, fields: object = {}) =>
  runAction(journey.world, name, JSON.stringify(fields));

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await button(/^Front door/).click();
});

test('ignores the second tap of a double tap, both when opening and when closing a screen', async () => {
  await button(/^Users/).click();
  await button('小美').click({ clickCount: 2, delay: 30 });
  await button(/^Voice message/).waitFor();
  const goBack = journey.page.getByRole('link', { name: 'Return' }).last();
  await goBack.click({ clickCount: 2, delay: 30 });
  await button('小美').waitFor();
});

test('opens nothing after the user has cancelled the loading indicator', async () => {
  const { page, world } = journey;
  // "Share" waits for the lock's status, which arrives after the user has cancelled.
  faults(world).set('GENERAL_LOCK_GET_LOCK_STATUS', { delay: 60_000 });
  await button('Share').click();
  await button('Cancel').click();
  await button('Cancel').waitFor({ state: 'detached' });
  world.clock.advance(60_000);
  await page.waitForTimeout(500);
  // The title of the screen that "Share" opens.
  expect(await page.getByText('Select User').count()).toBe(0);
});

test('shows the visitor screen above an open popup, which reappears afterwards', async () => {
  const { page, world } = journey;
  await button('Live View').click();
  const prompt = page.getByText('是否远程监控门前状态?');
  await prompt.waitFor();
  await simulate('ring', { ringType: 'photo' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await simulate('tapNotification', { notice });
  await page.getByText('呼叫已接通，是否开锁？').waitFor();
  expect(await prompt.isVisible()).toBe(false);
  await button('拒绝').click();
  await prompt.waitFor();
});
