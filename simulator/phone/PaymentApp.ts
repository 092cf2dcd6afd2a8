import { createHash } from 'node:crypto';
import { payment } from '@orsel/foundation/constants/payment';
import { type PlacedOrder, shop } from '../cloud/purchase/Shop';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** Milliseconds after which the shop hears of a payment; "never" has none. */
const delays = { soon: 0, late: 10_000, never: undefined };
export type PaymentDelay = keyof typeof delays;

const sign = (fields: string) => createHash('md5').update(`${fields}, says the shop`).digest('hex');

/** What the payment app wants to have of an order: it takes only what the shop has signed. */
export function createOrderString({ orderId, price }: PlacedOrder): string {
  const fields = `order=${orderId}&amount=${price}`;
  return `${fields}&sign=${sign(fields)}`;
}

/** The app with which the person pays. It lies over ours until they come back. */
class PaymentApp {
  /** What is to be paid. */
  pendingOrder: PlacedOrder | undefined;
  /** How soon the shop hears of it. */
  delay: PaymentDelay = 'soon';
  private end: (isKnown: boolean) => void = () => {};

  constructor(private readonly world: World) {}

  open(orderString: string): Promise<void> {
    const [fields = '', signature] = orderString.split('&sign=');
    if (signature !== sign(fields)) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The shop has not signed this order');
    }
    const order = shop(this.world).find(new URLSearchParams(fields).get('order') ?? '');
    this.pendingOrder = order;
    const title = `The payment app asks for ¥ ${(order.price / 100).toFixed(2)}`;
    this.world.events.add({ kind: 'link', title, text: order.specName });
    this.world.phone.appState = 'background';
    return new Promise((resolve, reject) => {
      this.end = (isKnown) => {
        const unknown = new ServiceError(
          'ERROR_SYSTEM_ERROR',
          'Ask the shop how the payment ended',
        );
        isKnown ? resolve() : reject(unknown);
      };
    });
  }

  pay(order: PlacedOrder) {
    const delay = delays[this.delay];
    const tellShop = () => shop(this.world).pay(order);
    if (delay === 0) {
      tellShop();
    } else if (delay) {
      this.world.clock.schedule(delay, tellShop);
    }
    this.leave(this.delay === 'soon');
  }

  /** There is not enough money. The shop hears so at once: later it would undo what has been paid since. */
  refuse(order: PlacedOrder) {
    order.status = payment.LOCK_SERVICE_ORDER_STATUS.PAY_FAILED;
    this.leave();
  }

  /** As real ones do, it ends with a failure when it can't tell how the payment went. */
  leave(isKnown = true) {
    this.pendingOrder = undefined;
    this.world.phone.appState = 'active';
    this.end(isKnown);
  }
}

export const paymentApp = perWorld((world) => new PaymentApp(world));
