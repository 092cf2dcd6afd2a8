import { createApi } from './createApi';
import { paymentCalls } from './paymentCalls';

/** The purchase of cloud services. */
export const PAYMENT_API = createApi(paymentCalls);
