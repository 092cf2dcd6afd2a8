import { callsOf, flag, type Maybe, nullable, number, optional, shape, text } from './call';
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

const { post } = callsOf({ envelope: 'A', sessionHeader: 'sessionId' });

/** Whatever makes an order: a second attempt could make a second one. */
const once = true;

export const paymentCalls = {
  GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS,
    { devId: text, deviceModel: text },
    { answer: shape<Maybe<Merch[]>>() },
  ),
  GENERAL_LOCK_PAYMENT_GET_UPGRADEABLE_MERCH_SPEC: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_UPGRADEABLE_MERCH_SPEC,
    { orderId: text },
    { answer: shape<Maybe<Merch[]>>() },
  ),
  /** Buys `merchId`, or upgrades the order `updateOrderId`; the other one is null. */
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
    { answer: shape<Maybe<PreOrder>>(), once },
  ),
  GENERAL_LOCK_PAYMENT_CREATE_ORDER: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_CREATE_ORDER,
    { orderId: text, payMethod: number },
    { answer: shape<Maybe<PayableOrder>>(), once },
  ),
  GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN,
    { orderId: text, payMethod: number },
    { answer: shape<Maybe<PayableOrder>>(), once },
  ),
  GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS,
    { orderId: text },
    { answer: shape<Maybe<OrderStatus>>(), polled: true },
  ),
  /** The envelope also tells the back end's `time`. */
  GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST,
    { deviceId: text },
    { answer: shape<Maybe<DeviceService[]>>() },
  ),
  /** Of one device, or without `deviceId` of all. */
  GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY,
    { pageIndex: number, pageSize: number, deviceId: optional(text) },
    { answer: shape<Maybe<Order[]>>() },
  ),
  GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS: post(
    path.API_POST_GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS,
    { deviceId: text },
    { answer: shape<Maybe<ServiceReminder[]>>() },
  ),
};
