import type { Order } from '@orsel/cloud/api/responses/purchase';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { deferUntilFocused } from '@orsel/framework/deferUntilFocused';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import type { OrderDevice } from '../logic/orders';
import { purchases } from '../logic/PayController';

export class ServiceOrderHistoryPageStore extends BasePageStore {
  readonly name = 'ServiceOrderHistoryPageStore';

  readonly orders = new PagedList<Order>(this, {
    // `PagedList` counts pages from 1, the cloud from 0.
    fetch: (page, pageSize) =>
      purchases().getOrderHistory(page - 1, pageSize, this.deviceInfo?.deviceId),
    keyOf: ({ orderId }) => orderId,
  });

  constructor(readonly deviceInfo?: OrderDevice) {
    super();
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.orders.refresh();
    const refreshWhenFocused = deferUntilFocused(this, () => this.orders.refresh());
    this.addListener(EventType.EVENT_TYPE_ON_ORDERS_CHANGED, refreshWhenFocused);
  }
}
