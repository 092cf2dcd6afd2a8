import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { shop } from '@simulator/cloud/purchase/Shop';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();

const simulate = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));

/** Waits until the payment app is open, then pays or returns without paying. */
async function answerPayment(answer: 'pay' | 'leave') {
  await journey.world.events.next('link', ({ title }) => title.startsWith('The payment app'));
  await simulate('answerPayment', { answer });
}

/** A visitor calls, but the front door has no paid call time left, so the app offers to buy more. */
async function openOffers() {
  const { page, world } = journey;
  const serial = allLocks(world).find((one) => lockLabel(one).startsWith('Front door'))?.serial;
  await simulate('standAtLock', { lock: serial });
  await simulate('ring', { ringType: 'unpaid' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await simulate('tapNotification', { notice });
  await press('点击购买');
  await page.getByText('立即购买').waitFor();
  // The visitor leaves while the user buys.
  await simulate('endVisit', { ending: 'left' });
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
});

test("completes an unfinished payment from the order's page", async () => {
  const { page, world } = journey;
  const previousOrderCount = shop(world).orders.length;
  await openOffers();
  await page.getByRole('radio').first().click();
  await press('立即购买');
  await press('确认付款');
  await answerPayment('leave');
  await press('尚未完成');
  await press('Return');
  await press('确认离开');
  // A popup on the home screen says that the visitor has left.
  await page.getByRole('dialog', { name: 'Front door' }).getByRole('button').last().click();
  await openOffers();
  await press('购买记录');
  await page.getByRole('button', { name: '待支付' }).click();
  await press('继续支付');
  await press('确认付款');
  await answerPayment('pay');
  await press('完成');
  await page.getByText('待支付').waitFor({ state: 'detached' });
  expect(shop(world).orders).toHaveLength(previousOrderCount + 1);
});

test('renews a service from its reminder, which then disappears', async () => {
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
