import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { WIDTH } from '@orsel/foundation/screen/scaling';
import { Config } from '@orsel/foundation/session/Config';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Header } from '@orsel/framework/header/Header';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import { addBackKeyListener } from '@platform/backKey';
import { reaction } from 'mobx';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { CardHomePageStore } from './CardHomePageStore';
import type { CardActions } from './cards/CardActions';
import { CARD_HEIGHT, cardWidth } from './cards/cardSize';
import { DeviceCard } from './cards/DeviceCard';
import { DeviceGrid } from './cards/DeviceGrid';
import { HomeBackground, StatusBarFade } from './cards/HomeBackground';
import { HomeHeader } from './cards/HomeHeader';
import { HomeMenu, type MenuItem } from './cards/HomeMenu';
import { prefetchDevicePictures } from './prefetchDevicePictures';
import { JumpType } from './store/CardOpener';
import { deviceDisplayName } from './store/cardRules';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** "splashPage": the user was found signed in, with these devices on the last visit. */
    cardHome: ParamsOf<'mainPage'> & { devices?: readonly CardDeviceInfoModel[] };
  }
}

/** Milliseconds after which nobody waits for the cards' own pictures. */
const PREFETCH_DELAY_MS = 3000;

const tabs: ReadonlySet<string | undefined> = new Set(['cardHome', 'cardMessage', 'cardMine']);

/** The home tab: the account's devices. */
@setStatusBar({ barStyle: 'light-content', translucent: true, backgroundColor: 'transparent' })
export class CardHomePage extends BaseComponent<CardHomePageStore, ScreenProps<'cardHome'>> {
  private readonly popupMenuView = new OverlaySlot(this.store);
  private removeBackKeyListener: (() => void) | undefined;

  private readonly actions: CardActions = {
    open: (card) =>
      this.store.opener.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_DEVICE_DETAIL_PAGE),
    openQuickFeature: (card) =>
      this.store.opener.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE),
    explainLegacyBinding: (card) => this.store.opener.showBindingTip(card),
    showMenu: (card, x, y) => this.showPopupMenuView(card, x, y),
  };

  constructor(props: ScreenProps<'cardHome'>) {
    super(props, new CardHomePageStore(props.params));
  }

  override UNSAFE_componentWillMount(): void {
    super.UNSAFE_componentWillMount();
    this.removeBackKeyListener = addBackKeyListener(this.onBackClicked);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    // A tapped notification leads elsewhere also while the menu is open.
    this.props.navigation.addListener('didBlur', () => this.popupMenuView.hide());
    this.fetchPicturesAhead();
  }

  private fetchPicturesAhead() {
    const { store } = this;
    let callOff = () => {};
    const plan = (devices: readonly CardDeviceInfoModel[]) => {
      callOff();
      callOff = store.runAfter(PREFETCH_DELAY_MS, () => prefetchDevicePictures(devices));
    };
    store.untilUnmount(reaction(() => store.deviceList, plan, { fireImmediately: true }));
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.removeBackKeyListener?.();
  }

  /** On a main tab there is nowhere to go back to. */
  private readonly onBackClicked = (): boolean => {
    if (this.onSuperBackClicked()) {
      return true;
    }
    const isOnTab = tabs.has(Config.getInstance().getCurrentRouteName());
    if (isOnTab) {
      this.exitApp();
    }
    return isOnTab;
  };

  readonly gotoAddDevicesPage = (): void => {
    if (!this.store.isFocused) {
      // The menu belongs beside its sign. Whoever comes from a notification needs no choice.
      this.push('generalWebviewPage', { type: webPages.WEB_VIEW_TYPE.SELECT_ADD_DEVICE });
      return;
    }
    const items: MenuItem[] = [
      {
        icon: 'qrcodeScan',
        title: strings('cardHomePage.scanQRCode'),
        onPress: () => this.navigate('generalScanQRPage'),
      },
      { icon: 'plus', title: strings('cardHomePage.addDevice'), onPress: this.toDeviceChoice },
    ];
    this.showMenu({
      label: strings('cardHomePage.addDevice'),
      items,
      place: { top: getStatusBarHeight() + 66, right: 15 },
    });
  };

  private readonly toDeviceChoice = () =>
    this.navigate('generalWebviewPage', {
      type: webPages.WEB_VIEW_TYPE.SELECT_ADD_DEVICE,
    });

  /** `x` and `y`: where the card lies, which is drawn there once more, above the menu. */
  private showPopupMenuView(card: CardDeviceInfoModel, x: number, y: number) {
    const share: MenuItem = {
      icon: 'shareVariantOutline',
      title: strings('cardHomePage.shareDeviceTitle'),
      onPress: () => this.store.opener.features.open(card, 'ShareUser'),
    };
    const giveUp: MenuItem = {
      icon: 'trashCanOutline',
      title: strings('cardHomePage.deleteMenuTitle'),
      isDangerous: true,
      onPress: () => this.store.deleteDevice(card),
    };
    const width = cardWidth(WIDTH());
    const isAtRight = x > WIDTH() / 2;
    this.showMenu({
      label: deviceDisplayName(card),
      items: card.supportShareUser && card.isPRW7Solution ? [share, giveUp] : [giveUp],
      place: { top: y, ...(isAtRight ? { right: WIDTH() - x - width } : { left: x }) },
      subject: {
        view: <DeviceCard card={card} width={width} actions={this.actions} />,
        height: CARD_HEIGHT,
      },
    });
  }

  /** There is one menu at most. */
  private showMenu(menu: Omit<ComponentProps<typeof HomeMenu>, 'close'>) {
    const close = (chosen?: () => void) => {
      this.popupMenuView.hide();
      chosen?.();
    };
    this.popupMenuView.show(<HomeMenu {...menu} close={close} />, close);
  }

  override render() {
    return (
      <View style={styles.whole}>
        <HomeBackground />
        <Header color="transparent" />
        <View style={styles.whole}>
          <DeviceGrid
            store={this.store}
            actions={this.actions}
            onAdd={this.toDeviceChoice}
            header={<HomeHeader store={this.store} onAdd={this.gotoAddDevicesPage} />}
          />
          <StatusBarFade />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
