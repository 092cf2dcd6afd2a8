import type { Container } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BrandLogo } from '@orsel/framework/detail/BrandLogo';
import { DetailFrame } from '@orsel/framework/detail/DetailFrame';
import { detailHeader } from '@orsel/framework/detail/detailHeader';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { reaction } from 'mobx';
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

/** By the `Category` of a container; all others are tiles. */
const renderers: Readonly<Record<string, ComponentType<ContainerProps> | undefined>> = {
  DeviceLogoContainer: DeviceLogo,
  BrandLogoContainer: BrandLogo,
  DeviceStatusContainer: StatusPanel,
  DeviceDetectionContainer: DetectionPanel,
  AccessoryDetectionContainer: AccessoryReadings,
};

/** Per cent, for new firmware over Bluetooth. */
const ENOUGH = 50;

/** One air sanitizer: the air at a glance, and all that it can do. */
@setStatusBar({ backgroundColor: COLOR.detailBackgroud })
@observer
export class SanitizerDetailPage extends BaseComponent<
  SanitizerDetailPageStore,
  ScreenProps<'sanitizerDetailPage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions(params: ParamsOf<'sanitizerDetailPage'>): StackNavigationOptions {
    const { name, deviceInfo, hasNewVersion = false, toDeviceInfo } = params;
    const title = strings('sanitizerInfoPage.headerTitle');
    const info = { title, open: () => toDeviceInfo?.(), hasNews: hasNewVersion };
    return detailHeader({ name: name || deviceInfo.name, info });
  }

  constructor(props: ScreenProps<'sanitizerDetailPage'>) {
    const { deviceInfo, deviceProfile } = props.params;
    super(props, new SanitizerDetailPageStore(deviceInfo, deviceProfile));
  }

  /** Without its profile nobody knows how the screen looks, and nothing is asked for. */
  private get isDrawable(): boolean {
    return !!this.store.deviceInfo.uiProfile;
  }

  override UNSAFE_componentWillMount(): void {
    if (this.isDrawable) {
      super.UNSAFE_componentWillMount();
    }
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const { store } = this;
    if (!this.isDrawable) {
      this.showWarnPopup({
        headerTitle: strings('sanitizerDeviceDetailPage.profileSourceLoadFail'),
        content: strings('sanitizerDeviceDetailPage.backHomePageTxt'),
        cancelable: false,
        confirmBtnTxt: strings('common.confirmTxt'),
        confirmBtnOnPress: () => this.goBack(),
      });
      return;
    }
    const { navigation } = this.props;
    navigation.setParams({ toDeviceInfo: this.toDeviceInfoPage });
    store.untilUnmount(
      reaction(
        () => store.upkeep.hasNewVersion,
        (hasNewVersion) => navigation.setParams({ hasNewVersion }),
      ),
    );
  }

  private readonly toDeviceInfoPage = (): void => {
    const { deviceInfo, deviceProfile, deviceStatus, upkeep } = this.store;
    const { chargeStatus, batteryValue = 0 } = deviceStatus ?? {};
    this.navigate('sanitizerInfo', {
      deviceInfo,
      deviceProfile,
      hasNewVersion: upkeep.hasNewVersion,
      deviceCanUpgrade:
        chargeStatus !== BleConstant.CHARGE_STATUS.NO_CHARGING || batteryValue >= ENOUGH,
      reloadData: this.reLoad,
      getNewValue: (name) => this.props.navigation.setParams({ name }),
      closeDetail: () => this.goBack(),
    });
  };

  private readonly draw = (container: Container, index: number) => {
    const Piece = renderers[container.Category ?? ''] ?? SanitizerTile;
    // Where the accessory changes, the pieces do: one of the same kind goes on as it is.
    return (
      <Piece key={`${container.Category} ${index}`} store={this.store} container={container} />
    );
  };

  override render() {
    const { containers, isRefreshing, onRefreshHandle } = this.store;
    return (
      <DetailFrame
        head={<Warnings store={this.store} />}
        isRefreshing={isRefreshing}
        onRefresh={onRefreshHandle}
      >
        {containers.map(this.draw)}
      </DetailFrame>
    );
  }
}
