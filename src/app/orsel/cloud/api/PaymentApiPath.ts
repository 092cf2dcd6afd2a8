export const PaymentApiPath = {
  API_POST_GENERAL_LOCK_PAYMENT_GET_MERCHINFO: '/pay/payment/getMerchInfo',
  API_POST_GENERAL_LOCK_PAYMENT_GET_SPECINFO: '/pay/payment/getSpecInfo',
  API_POST_GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS: '/pay/payment/getSupportedMerchs',
  API_POST_GENERAL_LOCK_PAYMENT_GET_UPGRADEABLE_MERCH_SPEC: '/pay/payment/getUpgradableMerchSpec',
  API_POST_GENERAL_LOCK_PAYMENT_MERCH_CANBUY: '/pay/payment/merchCanBuy',
  API_POST_GENERAL_LOCK_PAYMENT_PRE_CREATE_ORDER: '/pay/payment/preCreateOrder',
  API_POST_GENERAL_LOCK_PAYMENT_CREATE_ORDER: '/pay/payment/createOrder',
  API_POST_GENERAL_LOCK_PAYMENT_PAY_ORDER_AGAIN: '/pay/payment/payOrderAgain',
  API_POST_GENERAL_LOCK_PAYMENT_CANCEL_ORDER: '/pay/payment/cancelOrder',
  API_POST_GENERAL_LOCK_PAYMENT_GET_ORDER_STATUS: '/pay/payment/getOrderStatus',
  API_POST_GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST:
    '/pay/payment/getAvailableMerch',
  API_POST_GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS: '/pay/payment/getReminders',
  API_POST_GENERAL_LOCK_PAYMENT_GET_ORDER_HISTORY: '/pay/payment/getHistoryOrders',
} as const;
