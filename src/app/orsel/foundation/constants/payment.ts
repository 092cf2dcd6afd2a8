/** Purchases of cloud services for devices. */
export const payment = {
  /** Supported version of the extra data of a product. */
  LOCK_SERVICE_MERCH_EXTRA: { DEFAULT: 1, V1: 1 },
  LOCK_SERVICE_PAY_METHOD: {
    DEFAULT: 3,
    APP_ALIPAY: 1,
    APP_WXPAY: 2,
    WEB_ALIPAY: 3,
    WEB_WXPAY: 4,
    NO_NEED_PAY: 5,
  },
  /** Fixed arguments of the native module's `aliPay`. */
  LOCK_SERVICE_ALI_PAY_WITH_URL: { QUIT: 'aliPayQuitUrl', RETURN: 'aliPayReturnUrl' },
  /**
   * Order status while the app waits for the payment. `PAYMENT_SUCCESSFUL` isn't final: the cloud is still
   * processing the order, which then becomes `COMPLETED`.
   */
  LOCK_SERVICE_ORDER_PAY_STATUS: {
    NEW_CREATE: 1,
    WAIT_PAYMENT: 2,
    CLOSED: 3,
    PAYMENT_SUCCESSFUL: 4,
    PAYMENT_FAILED: 5,
    COMPLETED: 6,
  },
  LOCK_SERVICE_CATEGORY: { DEFAULT: 1, SINGLE_PURCHASE: 1, AUTOMATIC_RENEWAL: 2 },
  LOCK_SERVICE_TYPE: { VISUAL_INTERCOM: 1, ROLLING_CLOUD_STORAGE: 2 },
  /** The numbers overlap: their meaning depends on the `LOCK_SERVICE_TYPE`. */
  LOCK_SERVICE_SPEC: {
    PICTURE_UNLOCK: 1,
    THREE_MINUTE_VISUAL_INTERCOM: 4,
    THREE_DAY_ROLLING_CLOUD_STORAGE: 1,
    SEVEN_DAY_ROLLING_CLOUD_STORAGE: 4,
    FOURTEEN_DAY_ROLLING_CLOUD_STORAGE: 7,
    THIRTY_DAY_ROLLING_CLOUD_STORAGE: 10,
  },
  LOCK_SERVICE_MERCH_REFUND: { NOT_SUPPORT_REFUND: 1, SUPPORT_REFUND: 2 },
  LOCK_SERVICE_STATUS: {
    IN_EFFECT: 1,
    PENDING_EFFECT: 2,
    WAITING_FOR_ACTIVATION: 3,
    PAUSED: 4,
    HAS_EXPIRED: 5,
    HAD_UPGRADE: 6,
  },
  LOCK_SERVICE_USER_BUY_TYPE: { RENEW: 0, BUY: 1, UPDATE: 2 },
  /** How the user got a service. */
  LOCK_SERVICE_ORDER_TYPE: { USER_BUY: 1, MANUFACTURER_GIVE: 2, FREE: 3 },
  /** Order status in the order history. */
  LOCK_SERVICE_ORDER_STATUS: {
    NEW_CREATE: 1,
    WAITING_PAY: 2,
    CLOSED: 3,
    HAVE_PAID: 4,
    PAY_FAILED: 5,
    COMPLETED: 6,
    PROCESSING: 7,
    PROCESS_FAILED: 8,
    REFUNDING: 9,
    HAD_REFUND: 10,
  },
} as const;
