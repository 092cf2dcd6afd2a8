import { bridgeTo } from '@orsel/cloud/bridges/bridgeTo';
import { PayModule } from '@platform/native/PayModule';

const { ask } = bridgeTo('PayModule', PayModule);

/** The phone's payment app. */
export class PayManager {
  readonly aliPay = ask('aliPay');
}
