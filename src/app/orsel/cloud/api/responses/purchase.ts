// Responses of the purchase back end. Amounts are in fen (0.01 yuan), times in milliseconds, periods in days.

/** A product ("merchandise"). */
export interface Merch {
  merchId: string;
  specId: string;
  type: number;
  /** Sort order, highest first. */
  seqId: number;
  name: string;
  period: number;
  realPrice: number;
  /** Reference price, shown crossed out. */
  claimPrice: number;
  /** Price of an upgrade. The remaining value of the current service (`deduct`) is already subtracted. */
  updatePrice?: number;
  deduct?: number;
  /** JSON string {v, title, content}: tags of the offer. */
  extra?: string;
  /** URL of the terms. */
  clause: string;
  /** 1 = the service can't be refunded, 2 = it can. */
  refund: number;
}

export interface PreOrder {
  orderId: string;
  price: number;
  originPrice: number;
  discount: number;
  deduct: number;
}

export interface PayableOrder {
  /** The order for the payment service, signed by the back end. */
  orderString: string;
}

export interface OrderStatus {
  /** One of `CONSTANT.LOCK_SERVICE_ORDER_PAY_STATUS`. */
  status: number;
  description: string;
}

export interface Order {
  orderId: string;
  type: number;
  specName: string;
  period: number;
  price: number;
  originPrice: number;
  discount: number;
  deduct: number;
  payMethod?: number;
  createTime: number;
  finishTime?: number;
  /** One of `CONSTANT.LOCK_SERVICE_ORDER_STATUS`. */
  status: number;
  deviceModel: string;
  deviceId: string;
}

/** A service that a device has. `status` and `orderType` are `LOCK_SERVICE_…` values of CONSTANT. */
export interface DeviceService {
  orderId: string;
  /** A `LOCK_SERVICE_TYPE`: the kind of service, such as cloud storage. */
  type: number;
  /** A `LOCK_SERVICE_CATEGORY`: bought once, or renewed automatically. */
  category: number;
  /** A `LOCK_SERVICE_SPEC`: the variant, such as storage for 7 days. `specId` is its ID in the shop. */
  spec: number;
  specId: string;
  specName: string;
  period: number;
  status: number;
  begin: number;
  end: number;
  /** The service never expires if this is set and not 0. */
  lifeLong?: number;
  updatable: boolean | number;
  orderType: number;
  /** The service counts as expiring soon from this time on. */
  firstReminderTime: number;
}

export interface ServiceReminder {
  orderId: string;
  /** Start of the reminder, not of the service. */
  begin: number;
  type: number;
  category: number;
  spec: number;
  specId: string;
}
