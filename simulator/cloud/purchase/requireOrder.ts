import { ServiceError } from '../../ServiceError';
import type { CloudRequest } from '../CloudRequest';
import { requireDevice } from '../locks/requireGeneralLock';
import { type PlacedOrder, shop } from './Shop';
import type { Subscription } from './Subscriptions';

/** Throws if the order isn't for one of the account's devices. */
export function requireOrder(request: CloudRequest<unknown>, orderId: string): PlacedOrder {
  const order = shop(request.world).find(orderId);
  requireDevice(request, order.deviceId);
  return order;
}

/** Throws if the order has no service, for example after an upgrade. */
export function requireSubscription(request: CloudRequest<unknown>, orderId: string): Subscription {
  const { deviceId } = requireOrder(request, orderId);
  const subscription = shop(request.world)
    .subscriptions.list(deviceId)
    .find((candidate) => candidate.orderId === orderId && !candidate.isReplaced);
  if (!subscription) {
    // Despite its name, this is the general error code of payment calls.
    throw new ServiceError(
      'ERR_HTTP_SERVER_DATA_EXIST',
      `The order ${orderId} has no active service`,
    );
  }
  return subscription;
}
