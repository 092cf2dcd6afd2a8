import type { Order } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';
import { ServiceError } from '../../ServiceError';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import type { Spec } from './offers';
import { DAY, type Subscription, Subscriptions } from './Subscriptions';

const { LOCK_SERVICE_ORDER_STATUS: status, LOCK_SERVICE_PAY_METHOD } = payment;

const PAYMENT_TIMEOUT_MS = 30 * 60 * 1000;
/** Time between the payment and the start of the service. */
const DELIVERY_DELAY_MS = 1500;

export interface PlacedOrder extends Order {
  readonly spec: Spec;
  /** The service that this order upgrades. */
  readonly replaces?: Subscription;
}

/** `createTime` and `status` are only given for the past orders of the sample home. */
type NewOrder = Omit<PlacedOrder, 'orderId' | 'createTime' | 'status' | 'type' | 'specName'> &
  Partial<Pick<Order, 'createTime' | 'status'>>;

/** Sells the cloud services. */
export class Shop {
  /** Newest first. */
  orders: readonly PlacedOrder[] = [];
  readonly subscriptions: Subscriptions;

  constructor(private readonly world: World) {
    this.subscriptions = new Subscriptions(world.clock);
  }

  placeOrder(newOrder: NewOrder): PlacedOrder {
    const { type, specName } = newOrder.spec;
    const order = { createTime: this.world.clock.now(), status: status.NEW_CREATE, ...newOrder };
    const number = String(this.orders.length + 1).padStart(4, '0');
    const placed = { ...order, type, specName, orderId: `${order.createTime}${number}` };
    this.orders = [placed, ...this.orders];
    return placed;
  }

  /** Also closes the order if its payment has timed out. */
  find(orderId: string): PlacedOrder {
    const order = this.orders.find((candidate) => candidate.orderId === orderId);
    if (!order) {
      // Despite its name, this is the general error code of payment calls.
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST', `There is no order ${orderId}`);
    }
    const isOpen = order.status === status.NEW_CREATE || order.status === status.WAITING_PAY;
    if (isOpen && this.world.clock.now() > order.createTime + PAYMENT_TIMEOUT_MS) {
      order.status = status.CLOSED;
    }
    return order;
  }

  pay(order: PlacedOrder) {
    const { clock } = this.world;
    order.status = status.HAVE_PAID;
    order.payMethod = LOCK_SERVICE_PAY_METHOD.WEB_ALIPAY;
    order.finishTime = clock.now();
    clock.schedule(DELIVERY_DELAY_MS, () => this.deliver(order));
  }

  private deliver(order: PlacedOrder) {
    const { orderId, spec, deviceId, period, replaces } = order;
    order.status = status.COMPLETED;
    if (replaces) {
      replaces.isReplaced = true;
      const begin = this.world.clock.now();
      this.subscriptions.add(deviceId, { orderId, spec, begin, end: replaces.end });
    } else {
      const begin = this.subscriptions.earliestBegin(deviceId, spec.type);
      this.subscriptions.add(deviceId, { orderId, spec, begin, end: begin + period * DAY });
    }
  }
}

export const shop = perWorld((world) => new Shop(world));
