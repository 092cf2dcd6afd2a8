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
    /** `devices`: the first cached cards, shown until the others have loaded. */
    cardHome: ParamsOf<'mainPage'> & { devices?: readonly CardDeviceInfoModel[] };
  }
}

/** Gives the cards time to load their own pictures first. */
const PREFETCH_DELAY_MS = 3000;

/** `cardMessage` has no tab at present. */
const tabRoutes: ReadonlySet<string | undefined> = new Set(['cardHome', 'cardMessage', 'cardMine']);

/** The home tab with the user's devices. */
@setStatusBar({ barStyle: 'light-content', translucent: true, backgroundColor: 'transparent' })
export class CardHomePage extends BaseComponent<CardHomePageStore, ScreenProps<'cardHome'>> {
  private readonly popupMenuView = new OverlaySlot(this.store);
  private removeBackKeyListener: (() => void) | undefined;

  private readonly actions: CardActions = {
    open: (card) =>
      this.store.opener.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_DEVICE_DETAIL_PAGE),
    openQuickFeature: (card) =>
      this.store.opener.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE),
    explainRebinding: (card) => this.store.opener.explainRebinding(card),
    showMenu: (card, x, y) => this.showPopupMenuView(card, x, y),
  };

  constructor(props: ScreenProps<'cardHome'>) {
    super(props, new CardHomePageStore(props.params));
  }

  override UNSAFE_componentWillMount(): void {
    super.UNSAFE_componentWillMount();
    // Unlike `overrideBackKey`, this also handles the back key on the other tabs.
    this.removeBackKeyListener = addBackKeyListener(this.onBackClicked);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    // A tapped notification can open another screen while the menu is open.
    this.props.navigation.addListener('didBlur', () => this.popupMenuView.hide());
    this.schedulePrefetch();
  }

  private schedulePrefetch() {
    const { store } = this;
    let cancel = () => {};
    const schedule = (devices: readonly CardDeviceInfoModel[]) => {
      cancel();
      cancel = store.runAfter(PREFETCH_DELAY_MS, () => prefetchDevicePictures(devices));
    };
    store.addCleanup(reaction(() => store.deviceList, schedule, { fireImmediately: true }));
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.removeBackKeyListener?.();
  }

  /** On a tab, the Android back key closes the app. */
  private readonly onBackClicked = (): boolean => {
    if (this.onSuperBackClicked()) {
      // A popup has handled the key.
      return true;
    }
    const isOnTab = tabRoutes.has(Config.getInstance().getCurrentRouteName());
    if (isOnTab) {
      this.exitApp();
    }
    return isOnTab;
  };

  /** Shows the menu of the plus button. */
  readonly gotoAddDevicesPage = (): void => {
    if (!this.store.isFocused) {
      // Called by a popup over another screen. That screen has no plus button, so no menu opens.
      this.push('generalWebviewPage', { type: webPages.WEB_VIEW_TYPE.SELECT_ADD_DEVICE });
      return;
    }
    const items: MenuItem[] = [
      {
        icon: 'qrcodeScan',
        title: strings('cardHomePage.scanQRCode'),
        onPress: () => this.navigate('generalScanQRPage'),
      },
      { icon: 'plus', title: strings('cardHomePage.addDevice'), onPress: this.openDeviceSelection },
    ];
    this.showHomeMenu({
      label: strings('cardHomePage.addDevice'),
      items,
      position: { top: getStatusBarHeight() + 66, right: 15 },
    });
  };

  private readonly openDeviceSelection = () =>
    this.navigate('generalWebviewPage', {
      type: webPages.WEB_VIEW_TYPE.SELECT_ADD_DEVICE,
    });

  /** `x` and `y`: the card's position on the screen, where the menu shows a copy of the card. */
  private showPopupMenuView(card: CardDeviceInfoModel, x: number, y: number) {
    const share: MenuItem = {
      icon: 'shareVariantOutline',
      title: strings('cardHomePage.shareDeviceTitle'),
      onPress: () => this.store.opener.features.open(card, 'ShareUser'),
    };
    const remove: MenuItem = {
      icon: 'trashCanOutline',
      title: strings('cardHomePage.deleteMenuTitle'),
      isDangerous: true,
      onPress: () => this.store.deleteDevice(card),
    };
    const width = cardWidth(WIDTH());
    const isAtRight = x > WIDTH() / 2;
    this.showHomeMenu({
      label: deviceDisplayName(card),
      // PRW7 is a variant of General locks. Other locks can only be shared on their own screen.
      items: card.supportShareUser && card.isPRW7Solution ? [share, remove] : [remove],
      position: { top: y, ...(isAtRight ? { right: WIDTH() - x - width } : { left: x }) },
      subject: {
        view: <DeviceCard card={card} width={width} actions={this.actions} />,
        height: CARD_HEIGHT,
      },
    });
  }

  private showHomeMenu(menu: Omit<ComponentProps<typeof HomeMenu>, 'close'>) {
    const close = (onClosed?: () => void) => {
      this.popupMenuView.hide();
      onClosed?.();
    };
    this.popupMenuView.show(<HomeMenu {...menu} close={close} />, close);
  }

  override render() {
    return (
      <View style={styles.fill}>
        <HomeBackground />
        <Header color="transparent" />
        <View style={styles.fill}>
          <DeviceGrid
            store={this.store}
            actions={this.actions}
            onAdd={this.openDeviceSelection}
            header={<HomeHeader store={this.store} onAdd={this.gotoAddDevicesPage} />}
          />
          <StatusBarFade />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
