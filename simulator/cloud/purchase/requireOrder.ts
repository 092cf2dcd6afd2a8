import { Refusal } from '../../ServiceError';
import type { CloudRequest } from '../CloudRequest';
import { ownedDevice } from '../locks/requireGeneralLock';
import { type PlacedOrder, shop } from './Shop';
import type { Subscription } from './Subscriptions';

/** An order for one of the account's devices. */
export function orderOf(request: CloudRequest<unknown>, orderId: string): PlacedOrder {
  const order = shop(request.world).find(orderId);
  ownedDevice(request, order.deviceId);
  return order;
}

/** The service that an order has brought. */
export function subscriptionOf(request: CloudRequest<unknown>, orderId: string): Subscription {
  const { deviceId } = orderOf(request, orderId);
  const subscription = shop(request.world)
    .subscriptions.of(deviceId)
    .find((one) => one.orderId === orderId && !one.isReplaced);
  if (!subscription) {
    throw new Refusal('ERR_HTTP_SERVER_DATA_EXIST', `No service runs by the order ${orderId}`);
  }
  return subscription;
}
