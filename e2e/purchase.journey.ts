import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { shop } from '@simulator/cloud/purchase/Shop';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

/** A button that says just this. */
const press = (name: string) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();

const act = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));

/** In the payment app, once that is open. */
async function answerPayment(answer: 'pay' | 'leave') {
  await journey.world.events.next('link', ({ title }) => title.startsWith('The payment app'));
  await act('answerPayment', { answer });
}

/** Somebody rings at the front door, which has no time left for a call. */
async function openOffers() {
  const { page, world } = journey;
  const lock = allLocks(world).find((one) => lockLabel(one).startsWith('Front door'))?.serial;
  await act('standAtLock', { lock });
  await act('ring', { way: 'unpaid' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await act('tapNotification', { notice });
  await press('点击购买');
  await page.getByText('立即购买').waitFor();
  // Nobody waits so long.
  await act('endVisit', { ending: 'left' });
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
});

test('Robin leaves a payment in the middle, and pays after all from the page of the order', async () => {
  const { page, world } = journey;
  const ordered = shop(world).orders.length;
  await openOffers();
  await page.getByRole('radio').first().click();
  await press('立即购买');
  await press('确认付款');
  await answerPayment('leave');
  await press('尚未完成');
  await press('Return');
  await press('确认离开');
  // The home tells that the visitor has left.
  await page.getByRole('dialog', { name: 'Front door' }).getByRole('button').last().click();
  await openOffers();
  await press('购买记录');
  await page.getByRole('button', { name: '待支付' }).click();
  await press('继续支付');
  await press('确认付款');
  await answerPayment('pay');
  await press('完成');
  await page.getByText('待支付').waitFor({ state: 'detached' });
  expect(shop(world).orders).toHaveLength(ordered + 1);
});

test('a reminder leads to the renewal, and goes with it', async () => {
  const { page } = journey;
  await press('Front door, Online, New version');
  const reminder = page.getByText('即将到期');
  await reminder.click();
  const renewal = page.frameLocator('iframe');
  await renewal.getByRole('button', { name: '7天滚动云存储月卡' }).click();
  await renewal.getByRole('button', { name: 'Pay' }).click();
  await answerPayment('pay');
  await renewal.getByRole('button', { name: 'Yes' }).click();
  await renewal.getByText('Paid. The service is ready.').waitFor();
  await renewal.getByRole('button', { name: 'OK' }).click();
  await renewal.getByRole('button', { name: 'Back' }).click();
  await reminder.waitFor({ state: 'detached' });
});
