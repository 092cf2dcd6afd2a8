import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const button = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last();
const act = (name: string, fields: object = {}) =>
  runAction(journey.world, name, JSON.stringify(fields));

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await button(/^Front door/).click();
});

test('the second of two taps lands on nothing, neither forth nor back', async () => {
  await button(/^Users/).click();
  await button('小美').click({ clickCount: 2, delay: 30 });
  await button(/^Voice message/).waitFor();
  const goBack = journey.page.getByRole('link', { name: 'Return' }).last();
  await goBack.click({ clickCount: 2, delay: 30 });
  await button('小美').waitFor();
});

test('whoever waits for long may leave, and nothing opens later', async () => {
  const { page, world } = journey;
  // For all who ask: the lock's screen asks for its state too.
  faults(world).set('GENERAL_LOCK_GET_LOCK_STATUS', { silent: true });
  await button('Share').click();
  await button('Cancel').click();
  await button('Cancel').waitFor({ state: 'detached' });
  await page.getByText('Select User').waitFor({ state: 'detached' });
});

test('a visitor lies over whatever was open, and it is there again when they have gone', async () => {
  const { page, world } = journey;
  await button('Live View').click();
  const question = page.getByText('是否远程监控门前状态?');
  await question.waitFor();
  await act('ring', { way: 'photo' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await act('tapNotification', { notice });
  await page.getByText('呼叫已接通，是否开锁？').waitFor();
  expect(await question.isVisible()).toBe(false);
  await button('拒绝').click();
  await question.waitFor();
});
