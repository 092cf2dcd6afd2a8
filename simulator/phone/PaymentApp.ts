import { createHash } from 'node:crypto';
import { payment } from '@orsel/foundation/constants/payment';
import { type PlacedOrder, shop } from '../cloud/purchase/Shop';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** Milliseconds until the shop is notified of a payment. */
const delays = { soon: 0, late: 10_000, never: undefined };
export type PaymentDelay = keyof typeof delays;

/** Stands in for the shop's signature. */
const sign = (fields: string) => createHash('md5').update(`${fields}, says the shop`).digest('hex');

/** The order as the app passes it to the payment app, which only accepts orders signed by the shop. */
export function createOrderString({ orderId, price }: PlacedOrder): string {
  const fields = `order=${orderId}&amount=${price}`;
  return `${fields}&sign=${sign(fields)}`;
}

/** The app in which the user pays. Our app is in the background until the user returns. */
class PaymentApp {
  pendingOrder: PlacedOrder | undefined;
  delay: PaymentDelay = 'soon';
  private settle: (isResultKnown: boolean) => void = () => {};

  constructor(private readonly world: World) {}

  /** Resolves when the user returns, whether they have paid or not. Rejects if the result is unknown. */
  open(orderString: string): Promise<void> {
    const [fields = '', signature] = orderString.split('&sign=');
    if (signature !== sign(fields)) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', "The shop hasn't signed this order");
    }
    const order = shop(this.world).find(new URLSearchParams(fields).get('order') ?? '');
    this.pendingOrder = order;
    const title = `The payment app asks for ¥ ${(order.price / 100).toFixed(2)}`;
    this.world.events.add({ kind: 'link', title, text: order.specName });
    this.world.phone.appState = 'background';
    return new Promise((resolve, reject) => {
      this.settle = (isResultKnown) => {
        const unknownResult = new ServiceError(
          'ERROR_SYSTEM_ERROR',
          'Check the status of the payment with the shop',
        );
        isResultKnown ? resolve() : reject(unknownResult);
      };
    });
  }

  pay(order: PlacedOrder) {
    const delay = delays[this.delay];
    const notifyShop = () => shop(this.world).pay(order);
    if (delay === 0) {
      notifyShop();
    } else if (delay) {
      this.world.clock.schedule(delay, notifyShop);
    }
    // Only the shop can confirm the payment, so the result is unknown until the shop has been notified.
    this.leave(this.delay === 'soon');
  }

  /**
   * Refuses the payment, because the user doesn't have enough money. The shop is notified without a delay.
   * Otherwise, a second attempt could succeed first, and the late notice would mark the paid order as failed.
   */
  refuse(order: PlacedOrder) {
    order.status = payment.LOCK_SERVICE_ORDER_STATUS.PAY_FAILED;
    this.leave();
  }

  /** Returns to our app. Like real payment apps, reports a failure if the result is unknown. */
  leave(isResultKnown = true) {
    this.pendingOrder = undefined;
    this.world.phone.appState = 'active';
    this.settle(isResultKnown);
  }
}

export const paymentApp = perWorld((world) => new PaymentApp(world));
