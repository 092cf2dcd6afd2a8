import { bridgeTo } from '@orsel/cloud/bridges/bridgeTo';
import { payment } from '@orsel/foundation/constants/payment';
import { addAppStateListener } from '@platform/appState';
import { PayModule } from '@platform/native/PayModule';

const { ask } = bridgeTo('PayModule', PayModule);
const { QUIT, RETURN } = payment.LOCK_SERVICE_ALI_PAY_WITH_URL;

/** The phone's payment app. */
export class PayManager {
  readonly aliPay = ask('aliPay');

  /**
   * Fails only if the payment app hasn't opened. Once the user has been there, an end that it calls a failure
   * may also mean that it doesn't know how the payment went.
   */
  async pay(orderString: string): Promise<void> {
    let hasOpened = false;
    const stop = addAppStateListener((state) => {
      hasOpened ||= state !== 'active';
    });
    try {
      await this.aliPay(orderString, QUIT, RETURN);
    } catch (failure) {
      if (!hasOpened) {
        throw failure;
      }
    } finally {
      stop();
    }
  }
}
