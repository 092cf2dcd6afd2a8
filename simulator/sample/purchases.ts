import { payment } from '@orsel/foundation/constants/payment';
import { type Spec, specs } from '../cloud/purchase/offers';
import { shop } from '../cloud/purchase/Shop';
import { DAY } from '../cloud/purchase/Subscriptions';
import type { World } from '../world/World';

const {
  LOCK_SERVICE_ORDER_STATUS: status,
  LOCK_SERVICE_ORDER_TYPE,
  LOCK_SERVICE_PAY_METHOD,
} = payment;

interface Purchase {
  readonly spec: Spec;
  readonly daysAgo: number;
  /** In days. */
  readonly period: number;
  readonly state: number;
}

/** Past purchases by lock model, oldest first. */
const purchases: Readonly<Record<string, readonly Purchase[] | undefined>> = {
  // The cloud storage ends in three days.
  Z3R: [
    { spec: specs.storage3, daysAgo: 80, period: 30, state: status.HAD_REFUND },
    { spec: specs.storage3, daysAgo: 58, period: 30, state: status.COMPLETED },
    { spec: specs.intercom, daysAgo: 40, period: 30, state: status.CLOSED },
    { spec: specs.storage7, daysAgo: 27, period: 30, state: status.COMPLETED },
  ],
  W7: [{ spec: specs.storage7, daysAgo: 10, period: 90, state: status.COMPLETED }],
};

interface Device {
  readonly deviceId: string;
  readonly deviceModel: string;
}

/** Adds the past purchases for a lock, and the permanent intercom service that came with the lock. */
export function addPurchases(world: World, device: Device) {
  const pastPurchases = purchases[device.deviceModel];
  if (!pastPurchases) {
    return;
  }
  const { subscriptions } = shop(world);
  const now = world.clock.now();
  subscriptions.add(device.deviceId, {
    orderId: `${device.deviceId}-gift`,
    spec: specs.intercom,
    begin: now - 100 * DAY,
    // Ignored, because the service is `lifeLong`.
    end: now - 100 * DAY,
    lifeLong: true,
    orderType: LOCK_SERVICE_ORDER_TYPE.MANUFACTURER_GIVE,
  });
  for (const { spec, daysAgo, period, state } of pastPurchases) {
    const price = Math.round((spec.price * period) / 30);
    const begin = now - daysAgo * DAY;
    const isPaid = state !== status.CLOSED;
    const { orderId } = shop(world).placeOrder({
      ...device,
      spec,
      period,
      price,
      originPrice: price * 2,
      discount: price,
      deduct: 0,
      status: state,
      createTime: begin,
      ...(isPaid && { finishTime: begin + 40_000, payMethod: LOCK_SERVICE_PAY_METHOD.WEB_ALIPAY }),
    });
    if (state === status.COMPLETED) {
      subscriptions.add(device.deviceId, { orderId, spec, begin, end: begin + period * DAY });
    }
  }
}
