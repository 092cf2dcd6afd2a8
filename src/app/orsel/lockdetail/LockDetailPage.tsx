import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BrandLogo as BrandLogoContainer } from '@orsel/framework/detail/BrandLogo';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ContainerProps } from './ContainerProps';
import { DeviceLogoContainer } from './DeviceLogoContainer';
import { LockDetailPageStore } from './LockDetailPageStore';
import { LockScreenFrame } from './LockScreenFrame';
import { LogContainer } from './lastrecords/LogContainer';
import { type LockScreenParams, lockHeader } from './lockHeader';
import { ScreenWithLockPrompts } from './prompts/ScreenWithLockPrompts';
import { ReminderBanners } from './reminders/ReminderBanners';
import { DeviceStatusContainer } from './status/DeviceStatusContainer';
import { DeviceFeaturesStatusContainer } from './switches/DeviceFeaturesStatusContainer';
import { AdsContainer } from './tiles/AdsContainer';
import { DeviceFeatureContainer } from './tiles/DeviceFeatureContainer';
import { SizeContainer } from './tiles/SizeContainer';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockDetailPage: LockScreenParams;
  }
}

/** By the `Category` of a container; all others are tiles. */
const renderers: Readonly<Record<string, ComponentType<ContainerProps>>> = {
  DeviceLogoContainer,
  AdsContainer,
  BrandLogoContainer,
  DeviceStatusContainer,
  DeviceFeaturesStatusContainer,
  DeviceFeatureContainer,
  LogContainer,
};

/** One lock: its state at a glance, what can be done with it and what happened there last. */
@setStatusBar({ backgroundColor: COLOR.detailBackgroud })
export class LockDetailPage extends ScreenWithLockPrompts {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions(params: ParamsOf<'lockDetailPage'>): StackNavigationOptions {
    return lockHeader(params, !params.lockInfo.supportRemoteParameterSet);
  }

  constructor(props: ScreenProps<'lockDetailPage'>) {
    super(props, new LockDetailPageStore(props.params.lockInfo));
  }

  /** Without its profile nobody knows how the lock's screen looks, and nothing is asked for. */
  private get isDrawable(): boolean {
    return !!this.store.lockInfo.uiProfile;
  }

  override UNSAFE_componentWillMount(): void {
    if (this.isDrawable) {
      super.UNSAFE_componentWillMount();
    }
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const { navigation } = this.props;
    if (!this.isDrawable) {
      this.loadFailed();
      return;
    }
    navigation.setParams({ findLockInfo: this.toLockInfoPage });
    // It ends with the screen's navigation.
    navigation.addListener('didFocus', () => this.store.onShow());
  }

  private loadFailed() {
    this.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('lockDetailPage.loadErrorTitle'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.goBack(),
    });
  }

  changeDeviceName(name: string): void {
    this.props.navigation.setParams({ name });
    this.store.lockInfo.name = name;
  }

  private readonly toLockInfoPage = (): void =>
    this.navigate('lockInfo', {
      lockInfo: this.store.lockInfo,
      reloadData: () => undefined,
      closeLock: () => this.goBack(),
      getNewValue: (name: string) => this.props.navigation.setParams({ name }),
    });

  override render() {
    const { store } = this;
    return (
      <View style={styles.whole}>
        <ReminderBanners reminders={store.reminders} />
        <LockScreenFrame store={store}>
          {store.containers.map((container, index) => {
            const Container = renderers[container.Category ?? ''] ?? SizeContainer;
            // biome-ignore lint/suspicious/noArrayIndexKey: the containers of a lock stay as they are.
            return <Container key={index} store={store} container={container} />;
          })}
        </LockScreenFrame>
      </View>
    );
  }
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
