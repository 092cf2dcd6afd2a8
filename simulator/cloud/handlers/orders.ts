/*
 * Takes payment orders from creation through payment to the history. Creating one picks either an
 * upgrade of a running subscription or a new service, and both paths return the same price fields
 * for the shop to store. Starting a payment then moves the order to waiting and hands out the
 * string for the payment app. Prices are looked up here when the order is made, so the request
 * only says which service is wanted.
 */
import { paymentCalls } from '@orsel/cloud/api/paymentCalls';
import { payment } from '@orsel/foundation/constants/payment';
import { createOrderString } from '../../phone/PaymentApp';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { requireDevice } from '../locks/requireGeneralLock';
import { listUpgrades } from '../purchase/listUpgrades';
import { listOffers, specs } from '../purchase/offers';
import { requireOrder, requireSubscription } from '../purchase/requireOrder';
import { shop } from '../purchase/Shop';
import { DAY } from '../purchase/Subscriptions';

/**
 * Order states are plain numbers from the shared constants, used below as keys and as the allowed
 * states of a payment.
 */
const { LOCK_SERVICE_ORDER_STATUS: status } = payment;

/** A service can only be ordered if it ends within this many days. */
const MAX_DAYS_AHEAD = 3 * 365;

const descriptions: Readonly<Record<number, string | undefined>> = {
  [status.NEW_CREATE]: '待支付',
  [status.WAITING_PAY]: '等待支付',
  [status.CLOSED]: '订单已关闭',
  [status.HAVE_PAID]: '支付成功，正在开通服务',
  [status.PAY_FAILED]: '支付失败',
  [status.COMPLETED]: '支付成功，服务已开通',
};

type OrderRequest = CloudRequest<{
  readonly deviceId: string;
  /** The service with a duration, such as one year of cloud storage. Not used for upgrades. */
  readonly merchId: string | null;
  /** The service, regardless of its duration. */
  readonly specId: string;
  /**
   * The order whose subscription is upgraded. Null or empty means that a new service is ordered.
   */
  readonly updateOrderId: string | null;
}>;

/**
 * Returns undefined for an unknown ID, which both kinds of order turn into an error.
 */
const findSpec = (id: string) => Object.values(specs).find(({ specId }) => specId === id);

/**
 * Prices an upgrade that replaces a running subscription. The list of upgrades is computed again
 * for the current time, so a choice that is no longer offered fails.
 */
function orderUpgrade(request: OrderRequest, replacedOrderId: string) {
  const { world, fields } = request;
  const subscription = requireSubscription(request, replacedOrderId);
  const upgrade = listUpgrades(subscription, world.clock.now()).find(
    ({ specId }) => specId === fields.specId,
  );
  const spec = findSpec(fields.specId);
  if (!upgrade || !spec) {
    // Despite its name, this is the general error code of payment calls.
    throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST', `${fields.specId} isn't an upgrade`);
  }
  // For upgrades, `realPrice` is the price before the deduction. For new services, it is the price to pay.
  const { updatePrice: price = 0, realPrice: originPrice, deduct = 0 } = upgrade;
  // The upgrade covers the rest of the old term in whole days, rounded up: 10.2 days left give a
  // period of 11.
  const period = Math.ceil((subscription.end - world.clock.now()) / DAY);
  return { spec, replaces: subscription, period, price, originPrice, deduct, discount: 0 };
}

/**
 * Prices a new service. `merchId` selects the offer with its duration and price, `specId` the
 * service, and both must be known.
 */
function orderMerch({ world, fields }: OrderRequest, deviceModel: string) {
  const merch = listOffers(deviceModel).find(({ merchId }) => merchId === fields.merchId);
  const spec = findSpec(fields.specId);
  if (!merch || !spec) {
    throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST', `${fields.merchId} isn't for sale`);
  }
  const { period, realPrice: price, claimPrice: originPrice } = merch;
  const begin = shop(world).subscriptions.earliestBegin(fields.deviceId, spec.type);
  // The service must end at most 1095 days from now. If it can begin in 800 days and lasts 365, it
  // would end on day 1165, so the earliest order time is 800 + 365 - 1095 = 70 days from now and
  // the order is refused. The app gets that time in the error data.
  const earliestOrderTime = begin + (period - MAX_DAYS_AHEAD) * DAY;
  if (earliestOrderTime > world.clock.now()) {
    throw new ServiceError(
      'ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION',
      'The service would exceed the maximum duration',
      JSON.stringify({ time: earliestOrderTime }),
    );
  }
  // With an original price of 100 and a price of 80, the discount is 20. `deduct` applies only to
  // upgrades.
  return { spec, period, price, originPrice, discount: originPrice - price, deduct: 0 };
}

/**
 * Shared by the first payment and by later attempts, which differ only in the states they accept.
 * The state is checked before it changes, so a refused call leaves the order as it was.
 */
function startPayment(
  request: CloudRequest<{ readonly orderId: string }>,
  ...allowedStatuses: readonly number[]
) {
  const order = requireOrder(request, request.fields.orderId);
  if (!allowedStatuses.includes(order.status)) {
    throw new ServiceError(
      'ERR_HTTP_SERVER_DATA_EXIST',
      `The order has the status ${order.status}`,
    );
  }
  order.status = status.WAITING_PAY;
  return { orderString: createOrderString(order) };
}

export const orders = handleCalls(paymentCalls, {
  GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER(request) {
    const { deviceId, updateOrderId } = request.fields;
    const { deviceModel = '' } = requireDevice(request, deviceId);
    const details = updateOrderId
      ? orderUpgrade(request, updateOrderId)
      : orderMerch(request, deviceModel);
    return shop(request.world).placeOrder({ ...details, deviceId, deviceModel });
  },

  /** Starts the payment of an existing order. */
  GENERAL_LOCK_PAYMENT_CREATE_ORDER: (request) => startPayment(request, status.NEW_CREATE),

  // An order that is already waiting may be paid again, for example after the user left the
  // payment app.
  GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN: (request) =>
    startPayment(request, status.WAITING_PAY, status.PAY_FAILED),

  GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS(request) {
    const order = requireOrder(request, request.fields.orderId);
    return { status: order.status, description: descriptions[order.status] ?? '' };
  },

  GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY({ world, account, fields }) {
    const { pageIndex, pageSize, deviceId } = fields;
    // The history follows the devices that the account has now, so orders for a removed device
    // drop out of it.
    const deviceIds = new Set(account.cardRows().map((row) => row.deviceId));
    return (
      shop(world)
        .orders.filter((order) => deviceIds.has(order.deviceId))
        .filter((order) => !deviceId || order.deviceId === deviceId)
        // Here, page numbers start at 0.
        .slice(pageIndex * pageSize, (pageIndex + 1) * pageSize)
        // `find` also closes orders whose payment has timed out.
        .map(({ orderId }) => shop(world).find(orderId))
    );
  },
});
