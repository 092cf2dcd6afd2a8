import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { payment } from '@orsel/foundation/constants/payment';
import { addAppStateListener } from '@platform/appState';
import { PayModule } from '@platform/native/PayModule';

const { wrapAsync } = wrapNativeModule('PayModule', PayModule);
const { QUIT, RETURN } = payment.LOCK_SERVICE_ALI_PAY_WITH_URL;

/** A payment takes at least this long. */
const MIN_PAYMENT_MS = 3000;

/** Wrapper for the native payment module. */
export class PayManager {
  readonly aliPay = wrapAsync('aliPay');

  /**
   * Rejects only if the user can't have paid. Once they have seen the payment app, or its page inside this
   * app, a failure may also mean that the result is unknown.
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
