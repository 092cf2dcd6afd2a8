/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { payment } from '@orsel/foundation/constants/payment';
import { timestampToDate3 } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { type Fault, faults } from '@simulator/cloud/Faults';
import { listOffers, specs } from '@simulator/cloud/purchase/offers';
import { shop } from '@simulator/cloud/purchase/Shop';
import { DAY } from '@simulator/cloud/purchase/Subscriptions';
import { addPurchases } from '@simulator/sample/purchases';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { runInAction, when } from 'mobx';
import { SelectBuySKUPage } from './buy/SelectBuySKUPage';
import { SelectBuySKUPageStore } from './buy/SelectBuySKUPageStore';
import { purchases } from './logic/PayController';
import type { Service } from './logic/services';
import { AvailableServiceListPage } from './older/services/AvailableServiceListPage';
import { SelectUpgradeSKUPage } from './older/upgrade/SelectUpgradeSKUPage';
import { ServiceOrderDetailPage } from './orders/ServiceOrderDetailPage';
import type { OrderParams } from './orders/ServiceOrderDetailPageStore';
import { ServiceOrderHistoryPage } from './orders/ServiceOrderHistoryPage';
import { PaymentPage } from './pay/PaymentPage';
import type { PaymentParams } from './pay/PaymentPageStore';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

const { ROLLING_CLOUD_STORAGE: type } = payment.LOCK_SERVICE_TYPE;
const { BUY, RENEW } = payment.LOCK_SERVICE_USER_BUY_TYPE;
const buyParams = (deviceInfo: CardDeviceInfoModel) => ({
  flag: BUY,
  deviceInfo,
  extraData: { type },
});

async function setUp() {
  const { world } = simulated;
  const { user, generalLock } = createLockOwner(world);
  const deviceInfo = await signInAndLoadCard(user, generalLock.deviceId);
  return { world, deviceInfo, orders: () => shop(world).orders };
}

test('orders the selected offer at the displayed price', async () => {
  const { deviceInfo, orders } = await setUp();
  const { press, navigationCalls, unmount } = openScreen(SelectBuySKUPage, buyParams(deviceInfo));
  const [, , monthly] = listOffers('Z3R').filter((merch) => merch.type === type);
  // The card also shows the original price.
  await press(/^3天滚动云存储月卡.*3\.90.*4\.68/);
  await press('立即购买');
  await waitUntil(() => navigationCalls.length > 0);
  const [{ orderId = '' } = {}] = orders();
  expect(navigationCalls).toMatchObject([
    [
      'replace',
      'paymentPage',
      { merch: { merchId: monthly?.merchId }, preOrder: { orderId, price: monthly?.realPrice } },
    ],
  ]);
  unmount();
});

test('shows when a service can be renewed, and suggests the order history after a lost response', async () => {
  const { world, deviceInfo, orders } = await setUp();
  const { press, expectNavigation, unmount } = openScreen(SelectBuySKUPage, buyParams(deviceInfo));
  const failNextOrder = (fault: Fault) =>
    faults(world).set('GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER', { ...fault, times: 1 });
  const time = world.clock.now() + 50 * DAY;
  const { ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION: code } = errorCodes;
  failNextOrder({ code, data: JSON.stringify({ time }) });
  await press('立即购买');
  await screen.findByText(timestampToDate3(time));
  await press('知道了');

  failNextOrder({ status: errorCodes.ERROR_HTTP_500 });
  await press('立即购买');
  await screen.findByText(strings('errorMessage.serverApiError'));
  expect(orders()).toHaveLength(0);
  failNextOrder({ unreachable: true });
  await press('立即购买');
  await press('查看记录');
  await expectNavigation('navigate', 'serviceOrderHistoryPage', { deviceInfo });
  unmount();
});

test('opens only the payment of the second order if the user has stopped waiting for the first', async () => {
  freezeTime();
  const { world, deviceInfo, orders } = await fastForward(setUp());
  const { press, navigationCalls, unmount } = openScreen(SelectBuySKUPage, buyParams(deviceInfo));
  // Delays the response until the user has stopped waiting.
  faults(world).set('GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER', { delay: 6500, times: 1 });
  await fastForward(press('立即购买'));
  await fastForward(press(strings('common.cancelTxt')));
  await fastForward(press(/^3天滚动云存储月卡/));
  await fastForward(press('立即购买'));
  await fastForward(waitUntil(() => orders().length === 2));
  // Leaves time for the response to the first order, which must not open its payment.
  await fastForward(new Promise((resolve) => setTimeout(resolve, 5000)));
  expect(navigationCalls).toMatchObject([['replace', 'paymentPage', { merch: { period: 30 } }]]);
  unmount();
});

test('removes an offer that is no longer sold, and selects no other', async () => {
  const { world, deviceInfo } = await setUp();
  const { press, navigationCalls, unmount } = openScreen(SelectBuySKUPage, buyParams(deviceInfo));
  await screen.findByRole('button', { name: '立即购买' });
  const [, ...remainingOffers] = listOffers('Z3R').filter((merch) => merch.type === type);
  faults(world).set('GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS', {
    code: 0,
    data: remainingOffers,
    times: 1,
  });
  faults(world).set('GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER', { code: 1, times: 1 });
  await press('立即购买');
  await waitUntil(() => screen.queryByRole('button', { name: '立即购买' }) === null);
  await press(/^3天滚动云存储月卡/);
  await press('立即购买');
  await waitUntil(() => navigationCalls.length > 0);
  unmount();
  // The offer is sold again. A new screen shows the offer, because the screen ignores cached offers.
  const next = openScreen(SelectBuySKUPage, buyParams(deviceInfo));
  await next.waitForText(listOffers('Z3R').find((merch) => merch.type === type)?.name ?? '');
});

test("doesn't open the payment screen if the user has left", async () => {
  const { deviceInfo, orders } = await setUp();
  const {
    screen: buyScreen,
    navigationCalls,
    unmount,
  } = openStore(new SelectBuySKUPageStore(buyParams(deviceInfo)));
  const { store } = buyScreen;
  await when(() => store.selected !== undefined);
  const orderCreated = store.preCreateBuyOrder();
  runInAction(() => {
    store.isFocused = false;
  });
  await orderCreated;
  expect([navigationCalls, orders().length]).toEqual([[], 1]);
  unmount();
});

test('warns before another order until the payment is confirmed', async () => {
  const { world, deviceInfo, orders } = await setUp();
  const order = async () => {
    const page = openScreen(SelectBuySKUPage, buyParams(deviceInfo));
    await page.press('立即购买');
    return page;
  };
  const first = await order();
  await waitUntil(() => first.navigationCalls.length > 0);
  first.unmount();
  const paymentScreen = openScreen(PaymentPage, first.navigationCalls[0]?.[2] as PaymentParams);
  await paymentScreen.press('确认付款');
  await world.events.next('link');
  await runAction(world, 'delayPayments', JSON.stringify({ delay: 'late' }));
  await runAction(world, 'answerPayment', JSON.stringify({ answer: 'pay' }));
  await paymentScreen.press('已完成');
  paymentScreen.unmount();
  expect(await unwrap(purchases().hasUnconfirmedPayment({ deviceId: 'another' }))).toBe(false);

  const second = await order();
  await second.press('查看记录');
  await second.expectNavigation('navigate', 'serviceOrderHistoryPage', { deviceInfo });
  expect(orders()).toHaveLength(1);
  // The warning also appears if the status of the payment can't be loaded.
  faults(world).set('GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS', { status: 500, times: 1 });
  await second.press('立即购买');
  await second.press('继续购买');
  await waitUntil(() => second.navigationCalls.length === 2);
  second.unmount();

  // The late payment arrives.
  world.clock.advance(10_000);
  const third = await order();
  await waitUntil(() => third.navigationCalls.length > 0);
  expect(orders()).toHaveLength(3);
  third.unmount();
});

test('continues the payment of an unpaid order from its details', async () => {
  const { world, deviceInfo, orders } = await setUp();
  const { deviceId, deviceModel } = deviceInfo;
  const price = { price: 990, originPrice: 1300, discount: 240, deduct: 70 };
  shop(world).placeOrder({ deviceId, deviceModel, spec: specs.storage7, period: 30, ...price });
  const history = openScreen(ServiceOrderHistoryPage, { deviceInfo });
  await history.press(/¥ 9.90.*新创建/);
  const [[, , params] = []] = history.navigationCalls;
  history.unmount();

  const order = openScreen(ServiceOrderDetailPage, params as OrderParams);
  for (const amount of ['¥ 13.00', '-¥ 2.40', '-¥ 0.70', '¥ 9.9']) {
    await order.waitForText(amount);
  }
  await order.press('继续支付');
  expect(order.navigationCalls).toMatchObject([
    [
      'replace',
      'paymentPage',
      { isContinuePay: true, preOrder: { orderId: orders()[0]?.orderId } },
    ],
  ]);
  order.unmount();
});

test('renews a service, or suggests other offers if it is no longer sold', async () => {
  const { world, deviceInfo } = await setUp();
  const { subscriptions } = shop(world);
  const end = world.clock.now() + DAY;
  subscriptions.add(deviceInfo.deviceId, { orderId: '1', spec: specs.storage7, begin: 0, end });
  const { press, navigationCalls, unmount } = openScreen(AvailableServiceListPage, { deviceInfo });
  await press('云存储服务');
  await press('续费');
  await waitUntil(() => navigationCalls.length === 1);
  expect(navigationCalls[0]).toMatchObject([
    'navigate',
    'selectBuySKUPage',
    { flag: RENEW, extraData: { specId: 'storage-7' } },
  ]);

  purchases().resetCacheServerMerchs();
  faults(world).set('GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS', { code: 0, data: [], times: 1 });
  await press('续费');
  await press('去看看');
  await waitUntil(() => navigationCalls.length === 2);
  expect(navigationCalls[1]).toMatchObject([
    'navigate',
    'selectBuySKUPage',
    { flag: BUY, extraData: { type } },
  ]);
  unmount();
});

test('deducts the rest of the current service from the price of an upgrade', async () => {
  const { world, deviceInfo, orders } = await setUp();
  addPurchases(world, deviceInfo);
  const services = await unwrap(
    purchases().getCurrentDeviceAvailableServiceList(deviceInfo.deviceId),
  );
  const [fromMerch] = services?.BuyRollingCloudStorageService ?? [];
  const { press, navigationCalls, unmount } = openScreen(SelectUpgradeSKUPage, {
    deviceInfo,
    extraData: { fromMerch: fromMerch as Service },
  });
  // 3 of 30 days are left: 2.59 for the new service, minus 0.99 for the old one.
  await screen.findByText('可抵扣￥0.99');
  await press(/升级费：1.60/);
  await press('立即升级');
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toMatchObject([
    ['replace', 'paymentPage', { isUpgrade: true, preOrder: { price: 160 } }],
  ]);
  expect(orders()[0]).toMatchObject({ price: 160, deduct: 99 });
  unmount();
});
