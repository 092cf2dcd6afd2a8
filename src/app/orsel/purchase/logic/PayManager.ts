import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { payment } from '@orsel/foundation/constants/payment';
import { addAppStateListener } from '@platform/appState';
import { PayModule } from '@platform/native/PayModule';

const { wrapAsync } = wrapNativeModule('PayModule', PayModule);
// Fixed arguments of the native module's `aliPay`.
const { QUIT: QUIT_MARKER, RETURN: RETURN_MARKER } = payment.LOCK_SERVICE_ALI_PAY_WITH_URL;

/** An error within this time means that the payment page hasn't opened. */
const MIN_PAYMENT_MS = 3000;

/** Wrapper for the native payment module. */
export class PayManager {
  readonly aliPay = wrapAsync('aliPay');

  /**
   * Opens the payment app, or its page inside this app. Resolves when the user returns, whether they have
   * paid or not. Rejects only if neither has opened, because the user can't have paid then.
   */
  async pay(orderString: string): Promise<void> {
    const begin = Date.now();
    let hasLeftApp = false;
    const stop = addAppStateListener((state) => {
      hasLeftApp ||= state !== 'active';
    });
    try {
      await this.aliPay(orderString, QUIT_MARKER, RETURN_MARKER);
    } catch (error) {
      if (!hasLeftApp && Date.now() - begin < MIN_PAYMENT_MS) {
        throw error;
      }
    } finally {
      stop();
    }
  }
}
