import { createApi } from './createApi';
import { paymentCalls } from './paymentCalls';

/** Purchase of cloud services. */
export const PAYMENT_API = createApi(paymentCalls);
