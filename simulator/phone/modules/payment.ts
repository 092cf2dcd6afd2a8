import type { PayModuleContract } from '@platform/native/PayModule';
import { paymentApp } from '../PaymentApp';
import { nativeModule } from '../PhoneModule';

export const payments = nativeModule<PayModuleContract>('PayModule', (world) => ({
  aliPay: (orderString) => paymentApp(world).open(orderString),
}));
