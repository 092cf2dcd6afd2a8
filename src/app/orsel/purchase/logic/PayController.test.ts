/*
 * Exercises the purchase logic through `purchases()` against a simulated cloud, covering offers,
 * services, reminders, order history and a complete payment. Where a test needs exact data or a
 * failure, it sets the response of one cloud request with `faults`; otherwise the simulated shop
 * answers. The last test uses `PayManager` alone, with a stubbed payment call and a mocked clock.
 */
import type { DeviceService, Merch } from '@orsel/cloud/api/responses/purchase';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { payment } from '@orsel/foundation/constants/payment';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { runAction } from '@simulator/actions/runAction';
import { faults } from '@simulator/cloud/Faults';
import { shop } from '@simulator/cloud/purchase/Shop';
import { simulatedWorld } from '@simulator/testing';
import { purchases } from './PayController';
import { PayManager } from './PayManager';

const simulated = simulatedWorld();
// Offers are cached in the controller, so state kept from one test could change the number of
// requests in the next.
afterEach(clearCache);

const { LOCK_SERVICE_TYPE: kind, LOCK_SERVICE_STATUS: state, LOCK_SERVICE_ORDER_STATUS } = payment;

/**
 * Makes the owner of a lock the current user and returns the IDs of the first device. The defaults
 * only satisfy the types if there is no card.
 */
async function setUp() {
  const { world } = simulated;
  const { account, user } = createLockOwner(world);
  await setCurrentUser(user);
  const [{ devId = '', deviceId = '', deviceModel = '' } = {}] = account.cardRows();
  return { world, device: { devId, deviceId, deviceModel } };
}

test('loads the offers for each device once, and skips offers without a price', async () => {
  const { world, device } = await setUp();
  // A function, because the events have to be counted again after the calls below.
  const offerRequests = () =>
    world.events.all('call').filter(({ title }) => title.includes('MERCHS'));
  const storage = await unwrap(
    purchases().getPurchasableMerchs(device, kind.ROLLING_CLOUD_STORAGE),
  );
  expect(storage.map(({ type }) => type)).toEqual(Array(9).fill(kind.ROLLING_CLOUD_STORAGE));
  const [best] = storage;
  const renewable = await unwrap(
    purchases().getRenewableMerchs(device, kind.ROLLING_CLOUD_STORAGE, best?.specId ?? ''),
  );
  // All three share one `specId` and differ in period. They keep the cached order, which is by
  // descending `seqId`.
  expect(renewable.map(({ period }) => period)).toEqual([365, 90, 30]);
  // Both calls use the same device, so the second one filters the cached list by type and `specId`
  // without a request.
  expect(offerRequests()).toHaveLength(1);

  // The model is part of the cache key, so the same `devId` with another model loads its own
  // prices.
  const expensiveDevice = { ...device, deviceModel: 'W7' };
  const [other] = await unwrap(
    purchases().getPurchasableMerchs(expensiveDevice, kind.ROLLING_CLOUD_STORAGE),
  );
  expect(other?.realPrice).toBeGreaterThan(best?.realPrice ?? 0);

  // A new `devId` misses the cache, so the responses set below are used.
  const thirdDevice = { ...device, devId: 'third' };
  const setResponse = (data: Partial<Merch>[]) =>
    faults(world).set('GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS', { code: 0, data, times: 1 });
  const fetchOffers = () => unwrap(purchases().getPurchasableMerchs(thirdDevice, 1));
  // An empty list isn't cached, so the next call requests the offers again.
  setResponse([]);
  expect(await fetchOffers()).toEqual([]);
  // The first offer would rank highest by `seqId`, but it has no `realPrice` and is dropped.
  setResponse([
    { type: 1, seqId: 2 },
    { type: 1, seqId: 1, realPrice: 5 },
  ]);
  expect(await fetchOffers()).toEqual([{ type: 1, seqId: 1, realPrice: 5 }]);
});

test('sorts services and groups them by type, and marks those that expire soon', async () => {
  const { world, device } = await setUp();
  // By default a service is active and its reminder time is long past, so it counts as expiring
  // soon unless a case overrides that.
  const service = (overrides: Partial<DeviceService>) => ({
    type: kind.ROLLING_CLOUD_STORAGE,
    status: state.IN_EFFECT,
    spec: 1,
    begin: 5,
    end: 5000,
    firstReminderTime: 1,
    ...overrides,
  });
  faults(world).set('GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST', {
    code: 0,
    data: [
      service({ orderId: 'pending', status: state.PENDING_EFFECT, spec: 9 }),
      service({ orderId: 'later', begin: 6 }),
      service({ orderId: 'for good', lifeLong: 1 }),
      service({ orderId: 'greater', spec: 4, firstReminderTime: world.clock.now() + 60_000 }),
      service({ orderId: 'talk', type: kind.VISUAL_INTERCOM }),
      service({ orderId: 'unknown', type: 3 }),
    ],
  });
  const services = await unwrap(purchases().getCurrentDeviceAvailableServiceList(device.deviceId));
  // `end` is the last second of the service. In the response, it is one second later.
  const actual = services?.BuyRollingCloudStorageService.map((item) => [
    item.orderId,
    item.toExpireTime,
    item.end,
  ]);
  // Active services come first, so 'pending' is last despite its `spec` of 9. Among the active
  // ones, `spec` 4 beats 1, and the tie between 'for good' and 'later' is decided by `begin`, 5
  // before 6. Only 'later' expires soon: 'greater' has its reminder a minute ahead, 'for good' is
  // lifelong, and 'pending' isn't active.
  expect(actual).toEqual([
    ['greater', false, 4000],
    ['for good', false, 4000],
    ['later', true, 4000],
    ['pending', false, 4000],
  ]);
  const fetchCurrentService = (type: number) =>
    unwrap(purchases().getCurrentDeviceInEffectService(device.deviceId, type));
  expect(await fetchCurrentService(kind.VISUAL_INTERCOM)).toMatchObject({ orderId: 'talk' });
  // The response does contain a service of type 3, but only the two known types are grouped.
  expect(await fetchCurrentService(3)).toBeUndefined();
});

test("doesn't show a reminder again after the user has closed it", async () => {
  const { world, device } = await setUp();
  const reminder = { type: kind.VISUAL_INTERCOM, category: 1, spec: 1, specId: 's' };
  const laterReminder = { ...reminder, orderId: 'a', begin: 100 };
  const earlierReminder = { ...reminder, orderId: 'b', begin: 50 };
  // The later reminder is sent first, to show that the result is sorted by `begin`.
  faults(world).set('GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS', {
    code: 0,
    data: [laterReminder, earlierReminder],
  });
  const fetchReminders = () => unwrap(purchases().getDeviceReminder(device.deviceId));
  expect(await fetchReminders()).toEqual([earlierReminder, laterReminder]);
  // The user closes the reminder.
  await new UserSettingDao(Config.getInstance().getAccount()).setShowServiceReminders(
    earlierReminder,
  );
  expect(await fetchReminders()).toEqual([laterReminder]);
  // Only considers the earliest reminder of each type, which is closed.
  expect(await purchases().getServiceReminder(device.deviceId)).toEqual({});
});

test('treats missing amounts as 0', async () => {
  const { world, device } = await setUp();
  // `discount` is missing and `deduct` is null; both have to become 0, while the other amounts
  // stay as they are.
  const data = [{ orderId: '1', price: 590, originPrice: 590, deduct: null }];
  faults(world).set('GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY', { code: 0, data });
  const orders = await unwrap(purchases().getOrderHistory(0, 20, device.deviceId));
  expect(orders).toEqual([{ ...data[0], discount: 0, deduct: 0 }]);
});

test('creates an order once, pays it, and notifies the app', async () => {
  const { world, device } = await setUp();
  const onPaid = jest.fn();
  const stop = AppEventBus.addListener(
    EventType.EVENT_TYPE_PAY_SERVICE_PAYMENT_SUCCESSFULLY,
    onPaid,
  );
  const [merch] = await unwrap(purchases().getPurchasableMerchs(device, kind.VISUAL_INTERCOM));
  if (!merch) {
    throw new Error('Nothing is sold');
  }
  // The request fails before it reaches the simulated cloud, so no call is recorded and no order
  // is created.
  faults(world).set('GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER', { unreachable: true });
  const failed = await describeOutcome(purchases().preCreateBuyOrder(device, merch));
  expect(failed[2]).toBe(errorCodes.SOCKET_ERROR);
  expect(world.events.all('call').filter(({ title }) => title.includes('PRE_CREATE'))).toEqual([]);
  faults(world).clear();

  const { preOrder } = await unwrap(purchases().preCreateBuyOrder(device, merch));
  expect(preOrder).toMatchObject({ price: merch.realPrice, deduct: 0 });
  // Not awaited yet, because the promise settles only after the payment has been answered below.
  const paying = purchases().toNativePay(await unwrap(purchases().createOrder(preOrder)));
  // The payment has to be open before it can be answered.
  await world.events.next('link');
  await runAction(world, 'answerPayment', '{"answer":"pay"}');
  await unwrap(paying);
  // The order passes through two states: after 200 ms it is paid, and after 2 more seconds it is
  // completed. Only the completed state emits the success event, and it is emitted by the status
  // request itself.
  world.clock.advance(200);
  const status = async () => (await unwrap(purchases().getOrderStatus(device, preOrder))).status;
  expect(await status()).toBe(LOCK_SERVICE_ORDER_STATUS.HAVE_PAID);
  expect(onPaid).not.toHaveBeenCalled();
  world.clock.advance(2000);
  expect(await status()).toBe(LOCK_SERVICE_ORDER_STATUS.COMPLETED);
  expect(onPaid).toHaveBeenCalledWith({ deviceId: device.deviceId });
  // The failed attempt above left no second order behind.
  expect(shop(world).orders).toHaveLength(1);
  // An order that is already completed can't be paid again.
  expect((await describeOutcome(purchases().payOrderAgain(preOrder)))[0]).toBe('error');
  stop();
});

// The limit is 3000 ms. An error after 1000 ms is rethrown, while one after 20,000 ms is
// swallowed, because the user may have paid by then.
test.each([
  [1000, 'never opened'],
  [20_000, 'possibly paid'],
])('treats an error of the payment app after %i ms as "%s"', async (durationMs, meaning) => {
  // Mocks `Date`, so that the stub can move the clock forward without a real wait.
  jest.useFakeTimers({ advanceTimers: true });
  const payManager = Object.assign(new PayManager(), {
    aliPay: async () => {
      jest.setSystemTime(Date.now() + durationMs);
      throw new Error('No result');
    },
  });
  // `pay` resolves to undefined, so `failure` is only defined if it rejected.
  const failure = await payManager.pay('order').catch((error: Error) => error);
  jest.useRealTimers();
  expect(failure !== undefined).toBe(meaning === 'never opened');
});
