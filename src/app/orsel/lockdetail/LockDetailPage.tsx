import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BrandLogo as BrandLogoContainer } from '@orsel/framework/detail/BrandLogo';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import type { ComponentType } from 'react';
import type { ContainerProps } from './ContainerProps';
import { DeviceLogoContainer } from './DeviceLogoContainer';
import { LockDetailPageStore } from './LockDetailPageStore';
import { LockScreenFrame } from './LockScreenFrame';
import { LogContainer } from './lastrecords/LogContainer';
import { lockHeader } from './lockHeader';
import { ScreenWithLockPrompts } from './prompts/ScreenWithLockPrompts';
import { ReminderBanners } from './reminders/ReminderBanners';
import { DeviceStatusContainer } from './status/DeviceStatusContainer';
import { DeviceFeaturesStatusContainer } from './switches/DeviceFeaturesStatusContainer';
import { AdsContainer } from './tiles/AdsContainer';
import { DeviceFeatureContainer } from './tiles/DeviceFeatureContainer';
import { TileContainer } from './tiles/TileContainer';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockDetailPage: { lockInfo: CardDeviceInfoModel };
  }
}

/** Components of the containers, by `Category`. A container with another category is a tile. */
const renderers: Readonly<Record<string, ComponentType<ContainerProps>>> = {
  DeviceLogoContainer,
  AdsContainer,
  BrandLogoContainer,
  DeviceStatusContainer,
  DeviceFeaturesStatusContainer,
  DeviceFeatureContainer,
  LogContainer,
};

/** The screen of a lock: its state, its features and its latest records. */
@setStatusBar({ backgroundColor: COLOR.detailBackgroud })
export class LockDetailPage extends ScreenWithLockPrompts {
  constructor(props: ScreenProps<'lockDetailPage'>) {
    super(props, new LockDetailPageStore(props.params.lockInfo));
  }

  protected override header() {
    const { lockInfo } = this.store;
    // Locks with remote settings don't need this button: their tile "SystemSetting" opens a web page instead.
    const hasInfoButton = this.hasUIProfile && !lockInfo.supportRemoteParameterSet;
    return lockHeader(lockInfo, hasInfoButton ? this.toLockInfoPage : undefined);
  }

  /** The UI profile defines the content of the screen. Without a UI profile, nothing is loaded. */
  private get hasUIProfile(): boolean {
    return !!this.store.lockInfo.uiProfile;
  }

  override UNSAFE_componentWillMount(): void {
    if (this.hasUIProfile) {
      super.UNSAFE_componentWillMount();
    }
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (!this.hasUIProfile) {
      showPopupAndGoBack(this, {
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.loadErrorTitle'),
      });
    }
  }

  private readonly toLockInfoPage = (): void =>
    this.navigate('lockInfo', { lockInfo: this.store.lockInfo });

  override render() {
    const { store } = this;
    return (
      <LockScreenFrame store={store} head={<ReminderBanners reminders={store.reminders} />}>
        {store.containers.map((container, index) => {
          const Container = renderers[container.Category ?? ''] ?? TileContainer;
          // biome-ignore lint/suspicious/noArrayIndexKey: the containers of a lock never change.
          return <Container key={index} store={store} container={container} />;
        })}
      </LockScreenFrame>
    );
  }
}
