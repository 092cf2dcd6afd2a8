/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import type { Merch } from '@orsel/cloud/api/responses/purchase';
import { EventType } from '@orsel/foundation/constants/EventType';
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

const simulated = simulatedWorld();

async function open() {
  const { world } = simulated;
  const { user, generalLock } = createLockOwner(world);
  await setCurrentUser(user);
  const deviceInfo = { deviceId: generalLock.deviceId, devId: '', deviceModel: 'Z3R' };
  const offers = await unwrap(purchases().getPurchasableMerchs(deviceInfo, 2));
  const order = await unwrap(purchases().preCreateBuyOrder(deviceInfo, offers[0] as Merch));
  const page = openScreen(PaymentPage, { deviceInfo, ...order });
  const again = () => openScreen(PaymentPage, { deviceInfo, ...order, isContinuePay: true });
  return {
    ...page,
    again,
    world,
    deviceId: generalLock.deviceId,
    act: (name: string, how: object) => runAction(world, name, JSON.stringify(how)),
  };
}

test('whatever the payment app does, the screen says what has become of the order', async () => {
  const { press, steps, world, act, close } = await open();
  await press('确认付款');
  await world.events.next('link');
  await act('answerPayment', { answer: 'leave' });
  await press('尚未完成');

  // Paid, but the cloud hears of it late.
  await press('继续支付');
  await world.events.next('link');
  await act('delayPayments', { delay: 'late' });
  await act('answerPayment', { answer: 'pay' });
  await press('已完成');
  await screen.findByText('支付结果确认中');
  // Who has paid is not asked to do it again.
  expect(screen.queryByRole('button', { name: '继续支付' })).toBeNull();
  world.clock.advance(10_000);
  await screen.findByText('支付成功，正在开通服务');
  expect(screen.queryByRole('button', { name: '继续支付' })).toBeNull();
  world.clock.advance(2000);
  await press('完成');
  expect(steps.at(-1)).toEqual(['goBack']);
  expect(shop(world).orders).toHaveLength(1);
  close();
});

test('whoever leaves before the shop has heard of their payment still sees the service everywhere', async () => {
  const { press, world, act, close, deviceId } = await open();
  const heard = jest.fn();
  const { EVENT_TYPE_PAY_SERVICE_PAYMENT_SUCCESSFULLY: done } = EventType;
  const stop = AppEventBus.addListener(done, heard);
  await press('确认付款');
  await world.events.next('link');
  await act('delayPayments', { delay: 'late' });
  await act('answerPayment', { answer: 'pay' });
  await press('已完成');
  close();
  world.clock.advance(10_000);
  world.clock.advance(2000);
  await waitUntil(() => heard.mock.calls.length > 0);
  expect(heard).toHaveBeenCalledWith({ deviceId });
  stop();
});

test('who has paid, and leaves before the shop hears of it, is asked before they pay again', async () => {
  const { press, steps, world, act, close, again } = await open();
  await press('确认付款');
  await world.events.next('link');
  await act('delayPayments', { delay: 'late' });
  await act('answerPayment', { answer: 'pay' });
  await press('已完成');
  await press(strings('common.backTxt'));
  expect(steps).toEqual([['goBack']]);
  close();
  // As when the phone has ended the app.
  PayController.setInstanceNull();

  const { press: pressAgain, shows } = again();
  await pressAgain('确认付款');
  await pressAgain('已完成');
  world.clock.advance(10_000);
  await shows('支付成功，正在开通服务');
  expect(world.events.all('link')).toHaveLength(1);
});

test('who comes back without a network reads why nobody knows more, and can go on', async () => {
  const { press, shows, world, act } = await open();
  await press('确认付款');
  await world.events.next('link');
  world.phone.online = false;
  await act('answerPayment', { answer: 'leave' });
  await shows(strings('errorMessage.networkError'));
  await screen.findByRole('button', { name: '继续支付' });
  world.phone.online = true;
  await press('尚未完成');
  await press('继续支付');
  await world.events.next('link');
});

test('an order that has waited too long says so at once', async () => {
  const { press, shows, world } = await open();
  world.clock.advance(31 * 60_000);
  await press('确认付款');
  await shows('订单已关闭');
});

test('a payment that fails can be tried again, with the same order', async () => {
  const { press, world, act, close } = await open();
  const create = 'GENERAL_LOCK_PAYMENT_CREATE_ORDER';
  faults(world).set(create, { status: 500, times: 1 });
  await press('确认付款');
  await screen.findByText('支付失败');
  await screen.findByText(strings('errorMessage.serverApiError'));
  // The payment app doesn't know what to do with it.
  faults(world).set(create, { code: 0, data: { orderString: 'unsigned' }, times: 1 });
  await press('继续支付');
  await screen.findByText(strings('errorMessage.optError'));
  await screen.findByText('支付失败');
  await press('继续支付');
  await world.events.next('link');
  // Only what has been paid may arrive late.
  await act('delayPayments', { delay: 'late' });
  await act('answerPayment', { answer: 'refuse' });
  await screen.findByText('支付失败');
  await act('delayPayments', { delay: 'soon' });
  await press('继续支付');
  await world.events.next('link');
  await act('answerPayment', { answer: 'pay' });
  await screen.findByText('支付成功，正在开通服务');
  expect(shop(world).orders).toHaveLength(1);
  close();
});

test('what is asked for is the price with its reductions', async () => {
  const preOrder = { orderId: '1', originPrice: 9900, discount: 900, deduct: 1000, price: 8000 };
  const merch = { name: 'Storage', period: 30 };
  openScreen(PaymentPage, { deviceInfo: { deviceId: '1' }, merch, preOrder });
  await screen.findByText('￥80.00');
});
