import { apiOf } from './apiOf';
import { paymentCalls } from './paymentCalls';

/** The purchase of cloud services. */
export const PAYMENT_API = apiOf(paymentCalls);
