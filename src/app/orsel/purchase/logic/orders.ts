import { PAYMENT_API } from '@orsel/cloud/api/PAYMENT_API';
import type {
  DeviceService,
  Merch,
  OrderStatus,
  PreOrder,
} from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { payment } from '@orsel/foundation/constants/payment';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';

const { LOCK_SERVICE_PAY_METHOD, LOCK_SERVICE_ORDER_PAY_STATUS: status } = payment;

export type OrderDevice = Pick<CardDeviceInfoModel, 'deviceId'>;
export type OrderRef = Pick<PreOrder, 'orderId'>;

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    /** An order for this device is paid and completed. */
    onServicePaymentSuccessful: OrderDevice;
  }
}

export interface UnpaidOrder<Chosen extends Merch = Merch> {
  readonly merch: Chosen;
  readonly preOrder: PreOrder;
}

/** The cloud omits amounts of 0. */
const withAmounts = <Priced extends PreOrder>(order: Priced): Priced => ({
  ...order,
  price: order.price ?? 0,
  originPrice: order.originPrice ?? 0,
  discount: order.discount ?? 0,
  deduct: order.deduct ?? 0,
});

/** Creates an order for an offer. For an upgrade, `upgraded` is the service to replace. */
export async function preCreateOrder<Chosen extends Merch>(
  { deviceId }: OrderDevice,
  merch: Chosen,
  upgraded?: Pick<DeviceService, 'orderId'>,
): Promise<UnpaidOrder<Chosen>> {
  const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER({
    deviceId,
    // The cloud identifies an upgrade by `specId` and `updateOrderId` instead.
    merchId: upgraded ? null : merch.merchId,
    amount: 1,
    specId: merch.specId,
    update: upgraded !== undefined,
    updateOrderId: upgraded?.orderId ?? null,
  });
  // The user must not pay an unknown amount.
  if (!data || !Number.isFinite(data.price)) {
    throw new TypeError('The order has no price');
  }
  return { merch, preOrder: withAmounts(data) };
}

/**
 * Starts the payment of an order. Resolves to the parameter for the payment app. `isRetry` is true if a
 * payment of this order was started before.
 */
export async function startPayment({ orderId }: OrderRef, isRetry = false): Promise<string> {
  const request = { orderId, payMethod: LOCK_SERVICE_PAY_METHOD.DEFAULT };
  const { data } = isRetry
    ? await PAYMENT_API.GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN(request)
    : await PAYMENT_API.GENERAL_LOCK_PAYMENT_CREATE_ORDER(request);
  if (!data?.orderString) {
    throw new TypeError('The order can not be paid');
  }
  return data.orderString;
}

/** True as long as the cloud knows of no payment. The user may already have paid. */
export const isUnpaid = (orderStatus: number) =>
  orderStatus === status.NEW_CREATE || orderStatus === status.WAIT_PAYMENT;

/** True while the status will still change. */
export const isInProgress = (orderStatus: number) =>
  isUnpaid(orderStatus) || orderStatus === status.PAYMENT_SUCCESSFUL;

/** Fetches the status of an order. Also emits events, so that other screens show the new status. */
export async function fetchOrderStatus(
  { deviceId }: OrderDevice,
  { orderId }: OrderRef,
): Promise<OrderStatus> {
  const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS({ orderId });
  if (!data) {
    throw new TypeError('The order has no status');
  }
  if (!isUnpaid(data.status)) {
    AppEventBus.emit(EventType.EVENT_TYPE_ON_ORDERS_CHANGED);
  }
  if (data.status === status.COMPLETED) {
    AppEventBus.emit(EventType.EVENT_TYPE_PAY_SERVICE_PAYMENT_SUCCESSFULLY, { deviceId });
  }
  return data;
}

export async function getOrderHistory(pageIndex: number, pageSize: number, deviceId?: string) {
  const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY({
    pageIndex,
    pageSize,
    deviceId: deviceId || undefined,
  });
  return (data ?? []).map(withAmounts);
}
