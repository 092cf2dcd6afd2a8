import { ServiceError } from '../../ServiceError';
import type { CloudRequest } from '../CloudRequest';
import { requireDevice } from '../locks/requireGeneralLock';
import { type PlacedOrder, shop } from './Shop';
import type { Subscription } from './Subscriptions';

/** An order for one of the account's devices. */
export function requireOrder(request: CloudRequest<unknown>, orderId: string): PlacedOrder {
  const order = shop(request.world).find(orderId);
  requireDevice(request, order.deviceId);
  return order;
}

/** The service that an order has brought. */
export function requireSubscription(request: CloudRequest<unknown>, orderId: string): Subscription {
  const { deviceId } = requireOrder(request, orderId);
  const subscription = shop(request.world)
    .subscriptions.list(deviceId)
    .find((one) => one.orderId === orderId && !one.isReplaced);
  if (!subscription) {
    throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST', `No service runs by the order ${orderId}`);
  }
  return subscription;
}
