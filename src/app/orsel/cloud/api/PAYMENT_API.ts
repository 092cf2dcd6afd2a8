import { createApi } from './createApi';
import { paymentCalls } from './paymentCalls';

export const PAYMENT_API = createApi(paymentCalls);
