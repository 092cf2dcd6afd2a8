import { nativeModule } from '../nativeModule';

export interface PayModuleContract {
  /**
   * Starts the payment of an order that the back end has signed. The result doesn't show whether the order is
   * paid: only the back end knows that.
   * `quitMarker` is always the text "aliPayQuitUrl", `returnMarker` always "aliPayReturnUrl".
   */
  aliPay(orderString: string, quitMarker: string, returnMarker: string): Promise<unknown>;
}

export const PayModule = nativeModule<PayModuleContract>('PayModule');
