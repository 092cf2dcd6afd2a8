import { webPages } from '@orsel/foundation/constants/webPages';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { WIDTH } from '@orsel/foundation/screen/scaling';
import { Config } from '@orsel/foundation/session/Config';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Header } from '@orsel/framework/chrome/Header';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import { addBackKeyListener } from '@platform/backKey';
import { StyleSheet, View } from 'react-native';
import { CardHomePageStore } from './CardHomePageStore';
import type { CardActions } from './cards/CardActions';
import { DeviceGrid } from './cards/DeviceGrid';
import { HomeBackground } from './cards/HomeBackground';
import { HomeHeader } from './cards/HomeHeader';
import { HomeMenu, type MenuItem, type MenuPlace } from './cards/HomeMenu';
import type { CardDeviceInfoModel } from './devices/CardDeviceInfoModel';
import { JumpType } from './store/HomeStoreWithOpening';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** "splashPage": the user was found signed in. */
    cardHome: { from?: string };
  }
}

const tabs: ReadonlySet<string | undefined> = new Set(['cardHome', 'cardMessage', 'cardMine']);

/** The home tab: the account's devices. */
@setStatusBar({ barStyle: 'light-content', translucent: true, backgroundColor: 'transparent' })
export class CardHomePage extends BaseComponent<CardHomePageStore, ScreenProps<'cardHome'>> {
  private readonly popupMenuView = new OverlaySlot();
  private stopLeaving: (() => void) | undefined;

  private readonly actions: CardActions = {
    open: (card) => this.store.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_DEVICE_DETAIL_PAGE),
    openQuickFeature: (card) =>
      this.store.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE),
    explainOldBinding: (card) => this.store.showBindingTip(card),
    showMenu: (card, x, y) => this.showPopupMenuView(card, x, y),
  };

  constructor(props: ScreenProps<'cardHome'>) {
    super(props, new CardHomePageStore(props.params.from));
  }

  override UNSAFE_componentWillMount(): void {
    super.UNSAFE_componentWillMount();
    this.stopLeaving = addBackKeyListener(this.onBackClicked);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    // A tapped notification leads elsewhere also while the menu is open.
    this.props.navigation.addListener('didBlur', () => this.popupMenuView.hide());
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.stopLeaving?.();
    this.popupMenuView.endWithScreen();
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
    const items: MenuItem[] = [
      {
        icon: 'qrcodeScan',
        title: strings('cardHomePage.scanQRCode'),
        onPress: () => this.navigate('generalScanQRPage'),
      },
      {
        icon: 'plus',
        title: strings('cardHomePage.addDevice'),
        onPress: () =>
          this.navigate('generalWebviewPage', {
            type: webPages.WEB_VIEW_TYPE.SELECT_ADD_DEVICE,
            reloadData: this.reLoad,
          }),
      },
    ];
    this.showMenu(items, { top: getStatusBarHeight() + 66, right: 15 });
  };

  private showPopupMenuView(card: CardDeviceInfoModel, x: number, y: number) {
    const share: MenuItem = {
      icon: 'shareVariantOutline',
      title: strings('cardHomePage.shareDeviceTitle'),
      onPress: () => this.featuresOnPress(card, 'ShareUser'),
    };
    const giveUp: MenuItem = {
      icon: 'trashCanOutline',
      title: strings('cardHomePage.deleteMenuTitle'),
      onPress: () => this.store.deleteDevice(card),
    };
    const middle = WIDTH() / 2;
    this.showMenu(card.supportShareUser && card.isPRW7Solution ? [share, giveUp] : [giveUp], {
      top: y,
      ...(x > middle ? { right: middle } : { left: middle }),
    });
  }

  /** There is one menu at most. */
  private showMenu(items: readonly MenuItem[], place: MenuPlace) {
    const close = (chosen?: () => void) => {
      this.popupMenuView.hide();
      chosen?.();
    };
    this.popupMenuView.show(<HomeMenu items={items} place={place} close={close} />, close);
  }

  override render() {
    return (
      <View style={styles.whole}>
        <HomeBackground />
        <Header color="transparent" />
        <DeviceGrid
          store={this.store}
          actions={this.actions}
          header={<HomeHeader store={this.store} onAdd={this.gotoAddDevicesPage} />}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
