import { nativeModule } from '../nativeModule';

export interface PayModuleContract {
  /**
   * Starts the payment of an order that the back end has signed. The result doesn't show whether the order is
   * paid: only the back end knows that.
   * The app always passes the texts "aliPayQuitUrl" and "aliPayReturnUrl" as markers. Their meaning isn't
   * documented.
   */
  aliPay(orderString: string, quitMarker: string, returnMarker: string): Promise<unknown>;
}

export const PayModule = nativeModule<PayModuleContract>('PayModule');
