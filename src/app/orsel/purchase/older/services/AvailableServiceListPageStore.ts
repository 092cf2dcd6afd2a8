import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { payment } from '@orsel/foundation/constants/payment';
import { Loadable } from '@orsel/framework/Loadable';
import { renewService } from '@orsel/framework/lock/renewal';
import { actionBound, observableRef } from 'mobx';
import { purchases } from '../../logic/PayController';
import { type ServiceKind, serviceKinds } from '../../logic/serviceKinds';
import type { Service } from '../../logic/services';
import { StoreWithRequiredParams } from '../../StoreWithRequiredParams';

const { BUY, RENEW } = payment.LOCK_SERVICE_USER_BUY_TYPE;

export class AvailableServiceListPageStore extends StoreWithRequiredParams {
  readonly name = 'AvailableServiceListPageStore';
  /** The types of services, shown as tabs. */
  readonly segmentList: readonly ServiceKind[];
  /** The type of services on the selected tab. */
  @observableRef accessor currentService: ServiceKind | undefined;

  readonly services = new Loadable(this, () =>
    purchases().getCurrentDeviceAvailableServiceList(this.deviceInfo.deviceId),
  );

  constructor(readonly deviceInfo: CardDeviceInfoModel) {
    super(deviceInfo);
    this.segmentList = serviceKinds(deviceInfo?.featuresProfile);
    [this.currentService] = this.segmentList;
  }

  protected override load() {
    this.services.load();
    this.addListener(EventType.EVENT_TYPE_PAY_SERVICE_PAYMENT_SUCCESSFULLY, () =>
      this.services.load(),
    );
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    // The cached offers may be outdated when the screen opens again.
    purchases().resetCacheServerMerchs();
  }

  @actionBound changeServiceType(kind: ServiceKind) {
    this.currentService = kind;
  }

  @actionBound toBuyPage() {
    const { deviceInfo, currentService } = this;
    if (currentService) {
      const { typeTitle: headerTitle, type } = currentService;
      const extraData = { type };
      this.pageView.navigate('selectBuySKUPage', { flag: BUY, deviceInfo, headerTitle, extraData });
    }
  }

  /**
   * An upgrade doesn't extend a service, so a service that expires soon can only be renewed. For a lifelong
   * service, the button opens all offers.
   */
  getServiceButton(service: Service): { title: string; onPress: () => unknown } {
    if (service.lifeLong) {
      return { title: '升级', onPress: this.toBuyPage };
    }
    return service.updatable && !service.toExpireTime
      ? { title: '升级', onPress: () => this.toUpgradePage(service) }
      : { title: '续费', onPress: () => this.checkCanRenew(service) };
  }

  private toUpgradePage(fromMerch: Service) {
    this.pageView.navigate('selectUpgradeSKUPage', {
      deviceInfo: this.deviceInfo,
      headerTitle: this.currentService?.typeTitle,
      extraData: { fromMerch },
    });
  }

  /** Opens the renewal, or suggests other offers if the service is no longer sold. */
  private checkCanRenew(service: Service): Promise<void> {
    return renewService(this, this.deviceInfo, service, {
      toRenewPage: () => this.toRenewPage(service),
      toBuyPage: this.toBuyPage,
    });
  }

  private toRenewPage({ category, type, spec, specId }: Service) {
    this.pageView.navigate('selectBuySKUPage', {
      flag: RENEW,
      deviceInfo: this.deviceInfo,
      headerTitle: this.currentService?.typeTitle,
      extraData: { category, type, spec, specId },
    });
  }
}
