import {
  createCallBuilders,
  flag,
  type Maybe,
  nullable,
  number,
  optional,
  shape,
  text,
} from './call';
import { PaymentApiPath as path } from './PaymentApiPath';
import type {
  DeviceService,
  Merch,
  Order,
  OrderStatus,
  PayableOrder,
  PreOrder,
  ServiceReminder,
} from './responses/purchase';

// Envelope A: responses have the format {resultCode, msg, data}.
const { post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });

/** A retry could create a second order or payment. */
const noRetry = true;

/** Purchase of cloud services. */
export const paymentCalls = {
  GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS,
    { devId: text, deviceModel: text },
    { response: shape<Maybe<Merch[]>>() },
  ),
  GENERAL_LOCK_PAYMENT_GET_UPGRADEABLE_MERCH_SPEC: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_UPGRADEABLE_MERCH_SPEC,
    { orderId: text },
    { response: shape<Maybe<Merch[]>>() },
  ),
  /**
   * Creates an order. For an upgrade, `updateOrderId` is the order of the current service, and `merchId` is
   * null.
   */
  GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER,
    {
      deviceId: text,
      merchId: nullable(text),
      amount: number,
      specId: text,
      update: flag,
      updateOrderId: nullable(text),
    },
    { response: shape<Maybe<PreOrder>>(), noRetry },
  ),
  /** Starts the payment of an order. To start it again, use GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN. */
  GENERAL_LOCK_PAYMENT_CREATE_ORDER: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_CREATE_ORDER,
    { orderId: text, payMethod: number },
    { response: shape<Maybe<PayableOrder>>(), noRetry },
  ),
  GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN,
    { orderId: text, payMethod: number },
    { response: shape<Maybe<PayableOrder>>(), noRetry },
  ),
  GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS,
    { orderId: text },
    { response: shape<Maybe<OrderStatus>>(), polled: true },
  ),
  /** The envelope also contains the back end's `time`, for comparison with the dates of the services. */
  GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST,
    { deviceId: text },
    { response: shape<Maybe<DeviceService[]>>() },
  ),
  /** Returns the orders of all devices if `deviceId` is missing. */
  GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY,
    { pageIndex: number, pageSize: number, deviceId: optional(text) },
    { response: shape<Maybe<Order[]>>() },
  ),
  GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS,
    { deviceId: text },
    { response: shape<Maybe<ServiceReminder[]>>() },
  ),
};
