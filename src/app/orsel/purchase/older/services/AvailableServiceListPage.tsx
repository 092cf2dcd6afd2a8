/*
 * Lists the services of one device, filtered by the type on the chosen tab. The store loads all
 * services grouped by type code, so switching tabs only picks another group and needs no new
 * request. Each row gets its button from the store, which decides between upgrade and renewal, and
 * the footer button opens the offers for the chosen type. Pulling down loads the services again.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { StateView } from '@orsel/framework/widgets/StateView';
import { observer } from 'mobx-react';
import { AvailableServiceListPageStore } from './AvailableServiceListPageStore';
import { KindTabs } from './KindTabs';
import { ServiceRow } from './ServiceRow';

/**
 * Registers the parameters of this route, so that callers must pass a device.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    availableServiceListPage: { deviceInfo: CardDeviceInfoModel };
  }
}

/**
 * Shared by two cases: no services at all, and none of the chosen type.
 */
const emptyState = { text: '暂无可用服务', icon: 'cloudOffOutline' } as const;

/** Services of a device, and when they expire. */
@observer
export class AvailableServiceListPage extends BaseComponent<
  AvailableServiceListPageStore,
  ScreenProps<'availableServiceListPage'>
> {
  constructor(props: ScreenProps<'availableServiceListPage'>) {
    super(props, new AvailableServiceListPageStore(props.params.deviceInfo));
  }

  override render() {
    const {
      hasRequiredParams,
      services,
      segmentList,
      currentService: selectedKind,
      toBuyPage,
    } = this.store;
    // Without a device there is nothing to show or load, so the page stays blank.
    if (!hasRequiredParams) {
      return null;
    }
    return (
      <Page
        footer={<Button title="加购" disabled={!selectedKind} onPress={toBuyPage} />}
        onRefresh={services.load}
      >
        {segmentList.length > 1 && (
          <KindTabs
            kinds={segmentList}
            chosen={selectedKind}
            onChoose={this.store.changeServiceType}
          />
        )}
        <LoadableView data={services} empty={emptyState}>
          {(byKind) => {
            // The list as a whole can have services while this type has none, so the empty state
            // is checked again per tab. Without a chosen type the result is empty too.
            const ofKind = selectedKind ? byKind[selectedKind.code] : [];
            return ofKind.length > 0 ? (
              ofKind.map((service) => (
                <ServiceRow
                  key={`${service.orderId}${service.begin}`}
                  service={service}
                  action={this.store.getServiceButton(service)}
                />
              ))
            ) : (
              <StateView state="empty" {...emptyState} />
            );
          }}
        </LoadableView>
      </Page>
    );
  }
}
