import { useKeyboardHeight } from '@components/useKeyboardHeight';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { bottomInset, STATUS_BAR_HEIGHT } from '@orsel/foundation/screen/ScreenUtils';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { openUrl } from '@platform/openUrl';
import { WebView } from '@platform/webView';
import type { WebViewHandle } from '@platform/webView.types';
import type { StackNavigationOptions } from '@react-navigation/stack';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { createPageStore } from './pageStores';
import { ScreenWithPageNavigation, type WebPageProps } from './ScreenWithPageNavigation';
import type { WebPageParams } from './WebPageParams';
import type { WebPageStore } from './WebPageStore';

const { WEB_VIEW_TYPE: kind } = webPages;

/** A swipe would leave a payment half way. */
const purchasePages: ReadonlySet<number> = new Set([
  kind.PAY_PKG_AVAILABLE_SERVICE,
  kind.PAY_PKG_MY_BY_ORDERS,
  kind.PAY_PKG_SELECT_BUY_SKU,
  kind.PAY_PKG_BUY,
]);

/** After so many milliseconds the user may go on, though the page is still loading. */
const MAX_LOADING_MS = 30_000;

/** In ms: so long a phone may look for its usual network. */
const NETWORK_SWITCH_MS = 2000;

/** Shows a web page of the platform, which fills the screen and has a header of its own. */
export abstract class BaseWebViewPage extends ScreenWithPageNavigation {
  private webView: WebViewHandle | null = null;
  private backButtonEnabled = false;
  private isCovered = false;
  private loadEnded = () => {};
  private wasOnLockNetwork = Promise.resolve(false);
  private isUnloaded = false;

  protected readonly loadingColor: string = COLOR.COLOR_2550F7;
  protected readonly isCall: boolean = false;

  protected static createStore(params: Partial<WebPageParams>): WebPageStore {
    return createPageStore(params);
  }

  constructor(props: WebPageProps) {
    const store = new.target.createStore(props.params);
    super(props, store);
    // What follows the "?" are secrets.
    Log('BaseWebViewPage type -> ', store.page.type, store.url.split('?')[0]);
  }

  protected override header(): StackNavigationOptions {
    const { type } = this.props.params as Partial<WebPageParams>;
    return { gestureEnabled: isAndroid() || !purchasePages.has(Number(type)) };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const { store } = this;
    store.addBackKeyListener(this.goBackInPage);
    this.wasOnLockNetwork = PeripheralBleService.getInstance().leaveLockNetwork();
    if (!store.url) {
      this.loadFailed();
    }
  }

  /** Whether the back key has done something here. */
  private readonly goBackInPage = (): boolean => {
    if (this.backButtonEnabled) {
      this.webView?.goBack();
    }
    return this.backButtonEnabled;
  };

  private readonly keepWebView = (view: WebViewHandle | null) => {
    this.webView = view;
    this.store.webviewRef = view;
  };

  private readonly keepCover = (cover: View | null) => {
    this.isCovered = cover !== null;
  };

  private readonly loadStarted = () => {
    this.loadEnded();
    if (this.isCovered) {
      return;
    }
    const loaded = new Promise<void>((resolve) => {
      this.loadEnded = resolve;
    });
    this.store.runAfter(MAX_LOADING_MS, this.loadEnded);
    this.showLoadingWhile(loaded, { delay: 1000 });
  };

  protected get failedTexts() {
    return {
      title: strings('common.tipTxt'),
      content: strings(
        this.store.isNetwork ? 'baseWebViewPage.loadFailedTip' : 'errorMessage.networkError',
      ),
      button: strings('common.confirmTxt'),
    };
  }

  private readonly loadFailed = async () => {
    this.loadEnded();
    if (await this.wasOnLockNetwork) {
      // It couldn't be loaded there, but now it can.
      this.wasOnLockNetwork = Promise.resolve(false);
      this.setUnloaded(true);
      this.store.runAfter(NETWORK_SWITCH_MS, () => this.setUnloaded(false));
      return;
    }
    const { title: headerTitle, content, button: confirmBtnTxt } = this.failedTexts;
    showPopupAndGoBack(this, { headerTitle, content, confirmBtnTxt });
  };

  /** The page is taken away, and later loaded anew. */
  private setUnloaded(isUnloaded: boolean) {
    this.isUnloaded = isUnloaded;
    this.forceUpdate();
  }

  /** Payments lead into another app. */
  private readonly mayOpen = (url: string): boolean => {
    if (!url.startsWith('weixin://')) {
      return true;
    }
    openUrl(url).catch((error) => {
      Log_W('No app opens the payment', error);
      const news = strings('baseWebViewPage.noPaymentAppTip');
      if (Number(this.store.page.type) === kind.REDIRECT_TO_PAY) {
        // Nothing else is to be done there.
        showPopupAndGoBack(this, news);
      } else {
        this.showTip(news);
      }
    });
    return false;
  };

  /**
   * Lies over the first page until that is there. Without it there would be no way out of a page that doesn't
   * come, but the back key of some phones.
   */
  private renderCover() {
    return (
      <View ref={this.keepCover} style={styles.cover}>
        <View style={[styles.bar, { paddingTop: STATUS_BAR_HEIGHT() }]}>
          <HeaderBackButton onPress={() => this.goBack()} />
        </View>
        <ActivityIndicator size="large" color={this.loadingColor} style={styles.indicator} />
      </View>
    );
  }

  override render() {
    const { url } = this.store;
    return (
      <PageFrame>
        {this.isUnloaded && this.renderCover()}
        {url !== '' && !this.isUnloaded && (
          <WebView
            ref={this.keepWebView}
            content={{ url }}
            isCall={this.isCall}
            loading={this.renderCover()}
            onMessage={(message) => this.store.onMessage(message)}
            onNavigate={({ canGoBack }) => {
              this.backButtonEnabled = canGoBack;
            }}
            onLoadStart={this.loadStarted}
            onLoadEnd={() => this.loadEnded()}
            onLoadError={this.loadFailed}
            onHttpError={this.loadFailed}
            shouldOpen={this.mayOpen}
          />
        )}
      </PageFrame>
    );
  }
}

/**
 * Android lays the keyboard over the page, and its own buttons. An iPhone's page makes room by itself and
 * reaches the lower edge.
 */
function PageFrame({ children }: { children: ReactNode }) {
  const covered = useKeyboardHeight() - bottomInset();
  const room = isAndroid()
    ? { paddingBottom: Math.max(0, covered) }
    : { marginBottom: -bottomInset() };
  return <View style={[styles.whole, room]}>{children}</View>;
}

const styles = StyleSheet.create({
  whole: { flex: 1, backgroundColor: COLOR.COLOR_BLACK },
  cover: { flex: 1, backgroundColor: COLOR.background },
  // Where the page's own header will be, with its arrow.
  bar: {
    alignItems: 'flex-start',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_DDDDDF,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  indicator: { flex: 1 },
});
