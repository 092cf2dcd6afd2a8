import type { Order } from '@orsel/cloud/api/answers/purchase';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import type { SoldTo } from '../logic/orders';
import { PayController } from '../logic/PayController';

export class ServiceOrderHistoryPageStore extends BasePageStore {
  readonly name = 'ServiceOrderHistoryPageStore';

  readonly orders = new PagedList<Order>(this, {
    // The shop counts its pages from 0.
    ask: (page, pageSize) =>
      PayController.getInstance().getOrderHistory(page - 1, pageSize, this.deviceInfo?.deviceId),
    keyOf: ({ orderId }) => orderId,
  });

  /** Without a device, the orders for all of them. */
  constructor(readonly deviceInfo?: SoldTo) {
    super();
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.orders.refresh();
  }

  /** An order has been paid, or its payment begun. */
  override reLoad(): void {
    this.orders.refresh();
  }
}
