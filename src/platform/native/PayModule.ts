import { nativeModule } from '../nativeModule';

export interface PayModuleContract {
  /**
   * Starts the payment of an order that the back end has signed. The result doesn't show whether the order is
   * paid: only the back end knows that.
   * `quitMarker` and `returnMarker` are the same for every payment: the texts in
   * `LOCK_SERVICE_ALI_PAY_WITH_URL`.
   */
  aliPay(orderString: string, quitMarker: string, returnMarker: string): Promise<unknown>;
}

export const PayModule = nativeModule<PayModuleContract>('PayModule');
