import { nativeModule } from '../nativeModule';

export interface PayModuleContract {
  /**
   * Runs the payment of an order that the back end signed. The answer says nothing about the
   * order: only the back end knows whether it is paid.
   */
  aliPay(orderString: string, quitMarker: string, returnMarker: string): Promise<unknown>;
}

export const PayModule = nativeModule<PayModuleContract>('PayModule');
