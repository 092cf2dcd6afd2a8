/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { Merch } from '@orsel/cloud/api/responses/purchase';
import { EventType } from '@orsel/foundation/constants/EventType';
import { payment } from '@orsel/foundation/constants/payment';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { shop } from '@simulator/cloud/purchase/Shop';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { PayController, purchases } from '../logic/PayController';
import { PaymentPage } from './PaymentPage';

const { LOCK_SERVICE_ORDER_STATUS: status } = payment;
const simulated = simulatedWorld();

async function setUp() {
  const { world } = simulated;
  const { user, generalLock } = createLockOwner(world);
  await setCurrentUser(user);
  const deviceInfo = { deviceId: generalLock.deviceId, devId: '', deviceModel: 'Z3R' };
  // 2 is `ROLLING_CLOUD_STORAGE`.
  const offers = await unwrap(purchases().getPurchasableMerchs(deviceInfo, 2));
  const order = await unwrap(purchases().preCreateBuyOrder(deviceInfo, offers[0] as Merch));
  const page = openScreen(PaymentPage, { deviceInfo, ...order });
  const openAgain = () => openScreen(PaymentPage, { deviceInfo, ...order, isContinuePay: true });
  return {
    ...page,
    openAgain,
    world,
    deviceId: generalLock.deviceId,
    simulate: (name: string, params: object) => runAction(world, name, JSON.stringify(params)),
  };
}

test('asks whether the user has paid, then waits until the cloud confirms the payment', async () => {
  const { press, navigationCalls, world, simulate, unmount } = await setUp();
  await press('确认付款');
  // Waits until the payment app has opened.
  await world.events.next('link');
  await simulate('answerPayment', { answer: 'leave' });
  await press('尚未完成');

  // This time the user pays, but the cloud doesn't learn of it.
  await press('继续支付');
  await world.events.next('link');
  await simulate('delayPayments', { delay: 'never' });
  await simulate('answerPayment', { answer: 'pay' });
  await press('已完成');
  await screen.findByText('支付结果确认中');
  // The user must not pay twice.
  expect(screen.queryByRole('button', { name: '继续支付' })).toBeNull();
  const [order, ...otherOrders] = shop(world).orders;
  Object.assign(order as object, { status: status.HAVE_PAID });
  await screen.findByText('支付成功，正在开通服务');
  expect(screen.queryByRole('button', { name: '继续支付' })).toBeNull();
  Object.assign(order as object, { status: status.COMPLETED });
  await press('完成');
  expect(navigationCalls.at(-1)).toEqual(['goBack']);
  expect(otherOrders).toEqual([]);
  unmount();
});

test('notifies the app of a payment that is confirmed after the user has left', async () => {
  const { press, world, simulate, unmount, deviceId } = await setUp();
  const onPaid = jest.fn();
  const { EVENT_TYPE_PAY_SERVICE_PAYMENT_SUCCESSFULLY: PAID_EVENT } = EventType;
  const stop = AppEventBus.addListener(PAID_EVENT, onPaid);
  await press('确认付款');
  await world.events.next('link');
  await simulate('delayPayments', { delay: 'late' });
  await simulate('answerPayment', { answer: 'pay' });
  await press('已完成');
  unmount();
  // The cloud learns of the payment after 10 seconds, and completes the order 2 seconds later.
  world.clock.advance(10_000);
  world.clock.advance(2000);
  await waitUntil(() => onPaid.mock.calls.length > 0);
  expect(onPaid).toHaveBeenCalledWith({ deviceId });
  stop();
});

test('asks before a second payment while the first one is unconfirmed', async () => {
  const { press, navigationCalls, world, simulate, unmount, openAgain } = await setUp();
  await press('确认付款');
  await world.events.next('link');
  await simulate('delayPayments', { delay: 'late' });
  await simulate('answerPayment', { answer: 'pay' });
  await press('已完成');
  await press(strings('common.backTxt'));
  expect(navigationCalls).toEqual([['goBack']]);
  unmount();
  // Simulates a restart of the app.
  PayController.setInstanceNull();

  const { press: pressAgain, waitForText } = openAgain();
  await pressAgain('确认付款');
  await pressAgain('已完成');
  world.clock.advance(10_000);
  await waitForText('支付成功，正在开通服务');
  expect(world.events.all('link')).toHaveLength(1);
});

test('shows a network error on return from the payment app, and lets the user try again', async () => {
  const { press, waitForText, world, simulate } = await setUp();
  await press('确认付款');
  await world.events.next('link');
  world.phone.online = false;
  await simulate('answerPayment', { answer: 'leave' });
  await waitForText(strings('errorMessage.networkError'));
  await screen.findByRole('button', { name: '继续支付' });
  world.phone.online = true;
  await press('尚未完成');
  await press('继续支付');
  await world.events.next('link');
});

test('shows that the order has expired when the user tries to pay', async () => {
  const { press, waitForText, world } = await setUp();
  // Orders expire after 30 minutes.
  world.clock.advance(31 * 60_000);
  await press('确认付款');
  await waitForText('订单已关闭');
});

test('lets the user retry a failed payment with the same order', async () => {
  const { press, world, simulate, unmount } = await setUp();
  const requestName = 'GENERAL_LOCK_PAYMENT_CREATE_ORDER';
  faults(world).set(requestName, { status: 500, times: 1 });
  await press('确认付款');
  await screen.findByText('支付失败');
  await screen.findByText(strings('errorMessage.serverApiError'));
  // The payment app rejects this string.
  faults(world).set(requestName, { code: 0, data: { orderString: 'unsigned' }, times: 1 });
  await press('继续支付');
  await screen.findByText(strings('errorMessage.optError'));
  await screen.findByText('支付失败');
  await press('继续支付');
  await world.events.next('link');
  // This delay only applies to successful payments. The cloud learns of a refused payment immediately.
  await simulate('delayPayments', { delay: 'late' });
  await simulate('answerPayment', { answer: 'refuse' });
  await screen.findByText('支付失败');
  await simulate('delayPayments', { delay: 'soon' });
  await press('继续支付');
  await world.events.next('link');
  await simulate('answerPayment', { answer: 'pay' });
  await screen.findByText('支付成功，正在开通服务');
  expect(shop(world).orders).toHaveLength(1);
  unmount();
});

test('shows the price after deductions', async () => {
  const preOrder = { orderId: '1', originPrice: 9900, discount: 900, deduct: 1000, price: 8000 };
  const merch = { name: 'Storage', period: 30 };
  openScreen(PaymentPage, { deviceInfo: { deviceId: '1' }, merch, preOrder });
  await screen.findByText('￥80.00');
});
