import { Page } from '@components/Page';
import type { Order } from '@orsel/cloud/api/responses/purchase';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { inChinese } from '@orsel/i18n/inChinese';
import type { OrderDevice } from '../logic/orders';
import { OrderCard } from './OrderCard';
import { ServiceOrderHistoryPageStore } from './ServiceOrderHistoryPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    serviceOrderHistoryPage: { deviceInfo?: OrderDevice };
  }
}

/** Orders for one device, or for all devices. */
export class ServiceOrderHistoryPage extends BaseComponent<
  ServiceOrderHistoryPageStore,
  ScreenProps<'serviceOrderHistoryPage'>
> {
  constructor(props: ScreenProps<'serviceOrderHistoryPage'>) {
    super(props, new ServiceOrderHistoryPageStore(props.params.deviceInfo));
  }

  private readonly renderOrder = (order: Order) => (
    <OrderCard
      order={order}
      onPress={() => this.navigate('serviceOrderDetailPage', { orderInfo: order })}
    />
  );

  override render() {
    return (
      <Page fill>
        <PagedListView
          list={this.store.orders}
          renderRow={this.renderOrder}
          empty={{ text: '暂无记录', icon: 'receiptTextOutline' }}
          endText={inChinese.endOfList}
        />
      </Page>
    );
  }
}
