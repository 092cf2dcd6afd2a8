import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { payment } from '@orsel/foundation/constants/payment';
import { addAppStateListener } from '@platform/appState';
import { PayModule } from '@platform/native/PayModule';

const { wrapAsync } = wrapNativeModule('PayModule', PayModule);
const { QUIT, RETURN } = payment.LOCK_SERVICE_ALI_PAY_WITH_URL;

/** In ms: nobody can have paid so soon. */
const MIN_PAYMENT_MS = 3000;

/** The phone's payment app. */
export class PayManager {
  readonly aliPay = wrapAsync('aliPay');

  /**
   * Fails only if nobody can have paid. Once the user has been in the payment app, or on its page inside this
   * one, an end that it calls a failure may also mean that it doesn't know how the payment went.
   */
  async pay(orderString: string): Promise<void> {
    const begin = Date.now();
    let hasOpened = false;
    const stop = addAppStateListener((state) => {
      hasOpened ||= state !== 'active';
    });
    try {
      await this.aliPay(orderString, QUIT, RETURN);
    } catch (error) {
      if (!hasOpened && Date.now() - begin < MIN_PAYMENT_MS) {
        throw error;
      }
    } finally {
      stop();
    }
  }
}
