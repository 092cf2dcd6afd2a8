import type { Container } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BrandLogo } from '@orsel/framework/detail/BrandLogo';
import { DeviceDetailLayout } from '@orsel/framework/detail/DeviceDetailLayout';
import { detailHeader } from '@orsel/framework/detail/detailHeader';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { ComponentType } from 'react';
import { BleConstant } from '../../logic/BleConstant';
import type { ContainerProps } from './ContainerProps';
import { AccessoryReadings } from './panels/AccessoryReadings';
import { DetectionPanel } from './panels/DetectionPanel';
import { DeviceLogo } from './panels/DeviceLogo';
import { StatusPanel } from './panels/StatusPanel';
import { SanitizerDetailPageStore } from './SanitizerDetailPageStore';
import { SanitizerTile } from './tiles/SanitizerTile';
import { Warnings } from './Warnings';

/** Maps the `Category` of a container to its component. All other containers are tiles. */
const renderers: Readonly<Record<string, ComponentType<ContainerProps> | undefined>> = {
  DeviceLogoContainer: DeviceLogo,
  BrandLogoContainer: BrandLogo,
  DeviceStatusContainer: StatusPanel,
  DeviceDetectionContainer: DetectionPanel,
  AccessoryDetectionContainer: AccessoryReadings,
};

const MIN_UPDATE_BATTERY_PERCENT = 50;

/** The status and the controls of an air sanitizer. */
@setStatusBar({ backgroundColor: COLOR.detailBackgroud })
@observer
export class SanitizerDetailPage extends BaseComponent<
  SanitizerDetailPageStore,
  ScreenProps<'sanitizerDetailPage'>
> {
  constructor(props: ScreenProps<'sanitizerDetailPage'>) {
    const { deviceInfo, deviceProfile } = props.params;
    super(props, new SanitizerDetailPageStore(deviceInfo, deviceProfile));
  }

  protected override header() {
    const { deviceInfo, maintenance } = this.store;
    const title = strings('sanitizerInfoPage.headerTitle');
    const info = { title, open: this.toDeviceInfoPage, hasUpdate: maintenance.hasNewVersion };
    return detailHeader({ name: deviceInfo.name, info: this.hasUiProfile ? info : undefined });
  }

  private get hasUiProfile(): boolean {
    return !!this.store.deviceInfo.uiProfile;
  }

  override UNSAFE_componentWillMount(): void {
    if (this.hasUiProfile) {
      super.UNSAFE_componentWillMount();
    }
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (!this.hasUiProfile) {
      showPopupAndGoBack(this, {
        headerTitle: strings('sanitizerDeviceDetailPage.profileSourceLoadFail'),
        content: strings('sanitizerDeviceDetailPage.backHomePageTxt'),
      });
    }
  }

  private readonly toDeviceInfoPage = (): void => {
    const { deviceInfo, deviceProfile, deviceStatus, maintenance } = this.store;
    const { chargeStatus, batteryValue = 0 } = deviceStatus ?? {};
    this.navigate('sanitizerInfo', {
      deviceInfo,
      deviceProfile,
      hasNewVersion: () => maintenance.hasNewVersion,
      deviceCanUpgrade:
        chargeStatus !== BleConstant.CHARGE_STATUS.NO_CHARGING ||
        batteryValue >= MIN_UPDATE_BATTERY_PERCENT,
    });
  };

  private readonly renderContainer = (container: Container, index: number) => {
    const ContainerView = renderers[container.Category ?? ''] ?? SanitizerTile;
    return (
      <ContainerView
        key={`${container.Category} ${index}`}
        store={this.store}
        container={container}
      />
    );
  };

  override render() {
    const { containers, isRefreshing, onRefreshHandle } = this.store;
    return (
      <DeviceDetailLayout
        header={<Warnings store={this.store} />}
        isRefreshing={isRefreshing}
        onRefresh={onRefreshHandle}
      >
        {containers.map(this.renderContainer)}
      </DeviceDetailLayout>
    );
  }
}
