// What the purchase back end answers. Amounts are in fen, times in milliseconds, periods in days.
// Ids are compared and sent back, never read.

export interface Merch {
  merchId: string;
  specId: string;
  type: number;
  /** The highest is shown first. */
  seqId: number;
  name: string;
  period: number;
  realPrice: number;
  claimPrice: number;
  /** What an upgrade costs, and what the running service counts towards it. */
  updatePrice?: number;
  deduct?: number;
  /** JSON text {v, title, content}: how the offer is set off. */
  extra?: string;
  /** Address of the terms. */
  clause: string;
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
  /** Signed by the back end for the payment service. */
  orderString: string;
}

export interface OrderStatus {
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
  status: number;
  deviceModel: string;
  deviceId: string;
}

export interface DeviceService {
  orderId: string;
  type: number;
  category: number;
  spec: number;
  specId: string;
  specName: string;
  period: number;
  status: number;
  begin: number;
  end: number;
  /** Anything but 0 = the service never ends. */
  lifeLong?: number;
  updatable: boolean | number;
  orderType: number;
  /** From then on the service counts as about to expire. */
  firstReminderTime: number;
}

export interface ServiceReminder {
  orderId: string;
  begin: number;
  type: number;
  category: number;
  spec: number;
  specId: string;
}
