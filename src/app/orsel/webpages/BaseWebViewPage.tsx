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

const { WEB_VIEW_TYPE: pageType } = webPages;

/** On iOS, these pages have no swipe-back gesture, because it could interrupt a payment. */
const purchasePages: ReadonlySet<number> = new Set([
  pageType.PAY_PKG_AVAILABLE_SERVICE,
  pageType.PAY_PKG_MY_BY_ORDERS,
  pageType.PAY_PKG_SELECT_BUY_SKU,
  pageType.PAY_PKG_BUY,
]);

const MAX_LOADING_INDICATOR_MS = 30_000;

/** Time for the phone to reconnect to its usual network. */
const NETWORK_SWITCH_MS = 2000;

/** Shows a web page of the platform in full screen. The page has its own header. */
export abstract class BaseWebViewPage extends ScreenWithPageNavigation {
  private webView: WebViewHandle | null = null;
  /** True if the web view can go back to a previous page. */
  private backButtonEnabled = false;
  /** True while the cover with its own loading indicator is visible. */
  private isCovered = false;
  private hideLoading = () => {};
  /** Resolves to true if the phone was connected to a lock's hotspot, which has no internet access. */
  private lockHotspotCheck = Promise.resolve(false);
  /** True while the web view is unmounted. Mounting it again reloads the page. */
  private isUnloaded = false;

  protected readonly loadingColor: string = COLOR.COLOR_2550F7;
  protected readonly hasLiveVideo: boolean = false;

  protected static createStore(params: Partial<WebPageParams>): WebPageStore {
    return createPageStore(params);
  }

  constructor(props: WebPageProps) {
    // Subclasses can override `createStore`.
    const store = new.target.createStore(props.params);
    super(props, store);
    // The query string contains secrets.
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
    this.lockHotspotCheck = PeripheralBleService.getInstance().leaveLockNetwork();
    if (!store.url) {
      this.onLoadFailure();
    }
  }

  private readonly goBackInPage = (): boolean => {
    if (this.backButtonEnabled) {
      this.webView?.goBack();
    }
    return this.backButtonEnabled;
  };

  private readonly setWebView = (view: WebViewHandle | null) => {
    this.webView = view;
    this.store.webviewRef = view;
  };

  private readonly setCover = (cover: View | null) => {
    this.isCovered = cover !== null;
  };

  private readonly onLoadStart = () => {
    this.hideLoading();
    if (this.isCovered) {
      return;
    }
    const loaded = new Promise<void>((resolve) => {
      this.hideLoading = resolve;
    });
    this.store.runAfter(MAX_LOADING_INDICATOR_MS, this.hideLoading);
    this.showLoadingWhile(loaded, { delay: 1000 });
  };

  protected get loadFailureTexts() {
    return {
      title: strings('common.tipTxt'),
      content: strings(
        this.store.isNetwork ? 'baseWebViewPage.loadFailedTip' : 'errorMessage.networkError',
      ),
      button: strings('common.confirmTxt'),
    };
  }

  private readonly onLoadFailure = async () => {
    this.hideLoading();
    if (await this.lockHotspotCheck) {
      // Loads the page again on the usual network.
      this.lockHotspotCheck = Promise.resolve(false);
      this.setUnloaded(true);
      this.store.runAfter(NETWORK_SWITCH_MS, () => this.setUnloaded(false));
      return;
    }
    const { title: headerTitle, content, button: confirmBtnTxt } = this.loadFailureTexts;
    showPopupAndGoBack(this, { headerTitle, content, confirmBtnTxt });
  };

  private setUnloaded(isUnloaded: boolean) {
    this.isUnloaded = isUnloaded;
    this.forceUpdate();
  }

  /** Opens payment links in the payment app instead of the web view. */
  private readonly shouldOpen = (url: string): boolean => {
    if (!url.startsWith('weixin://')) {
      return true;
    }
    openUrl(url).catch((error) => {
      Log_W('No app can open the payment', error);
      const message = strings('baseWebViewPage.noPaymentAppTip');
      if (Number(this.store.page.type) === pageType.REDIRECT_TO_PAY) {
        // This screen only opens the payment app, so it closes.
        showPopupAndGoBack(this, message);
      } else {
        this.showTip(message);
      }
    });
    return false;
  };

  /**
   * Covers the web view until the first page has loaded. Not every phone has a back key, so the cover has a
   * back button for pages that don't load.
   */
  private renderCover() {
    return (
      <View ref={this.setCover} style={styles.cover}>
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
            ref={this.setWebView}
            content={{ url }}
            hasLiveVideo={this.hasLiveVideo}
            loading={this.renderCover()}
            onMessage={(message) => this.store.onMessage(message)}
            onNavigate={({ canGoBack }) => {
              this.backButtonEnabled = canGoBack;
            }}
            onLoadStart={this.onLoadStart}
            onLoadEnd={() => this.hideLoading()}
            onLoadError={this.onLoadFailure}
            onHttpError={this.onLoadFailure}
            shouldOpen={this.shouldOpen}
          />
        )}
      </PageFrame>
    );
  }
}

/**
 * Keeps the page above the keyboard and the navigation bar on Android. On iOS, the web view does this itself
 * and extends to the bottom of the screen.
 */
function PageFrame({ children }: { children: ReactNode }) {
  const keyboardOverlap = useKeyboardHeight() - bottomInset();
  const spacing = isAndroid()
    ? { paddingBottom: Math.max(0, keyboardOverlap) }
    : { marginBottom: -bottomInset() };
  return <View style={[styles.container, spacing]}>{children}</View>;
}

const styles = StyleSheet.create({
  container: { flex: 1, backgroundColor: COLOR.COLOR_BLACK },
  cover: { flex: 1, backgroundColor: COLOR.background },
  // In the same place as the page's own header.
  bar: {
    alignItems: 'flex-start',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_DDDDDF,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  indicator: { flex: 1 },
});
