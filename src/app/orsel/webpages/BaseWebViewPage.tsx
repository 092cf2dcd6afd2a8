import { COLOR } from '@orsel/foundation/constants/COLOR';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { strings } from '@orsel/i18n/strings';
import { addBackKeyListener } from '@platform/backKey';
import { openUrl } from '@platform/openUrl';
import { WebView } from '@platform/webView';
import type { WebViewHandle } from '@platform/webView.types';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { storeOfPage } from './pageStores';
import { ScreenWithPageRoads, type WebPageProps } from './ScreenWithPageRoads';
import type { WebPageParams } from './WebPageParams';

const { WEB_VIEW_TYPE: kind } = webPages;

/** A swipe would leave a payment half way. */
const purchasePages: ReadonlySet<number> = new Set([
  kind.PAY_PKG_AVAILABLE_SERVICE,
  kind.PAY_PKG_MY_BY_ORDERS,
  kind.PAY_PKG_SELECT_BUY_SKU,
  kind.PAY_PKG_BUY,
]);

/** Shows a web page of the platform, which fills the screen and has a header of its own. */
export abstract class BaseWebViewPage extends ScreenWithPageRoads {
  private readonly address: string;
  private webView: WebViewHandle | null = null;
  private backButtonEnabled = false;
  private stopGoingBack: (() => void) | undefined;

  static navigationOptions({ type }: WebPageParams): StackNavigationOptions {
    return { gestureEnabled: isAndroid() || !purchasePages.has(Number(type)) };
  }

  constructor(props: WebPageProps) {
    const store = storeOfPage(props.params);
    super(props, store);
    this.address = store.getUrl(props.params);
    // What follows the "?" are secrets.
    Log('BaseWebViewPage type -> ', props.params.type, this.address.split('?')[0]);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const { navigation } = this.props;
    // A screen above has its own way back.
    navigation.addListener('didFocus', () => {
      this.stopGoingBack = addBackKeyListener(this.goBackInPage);
    });
    navigation.addListener('didBlur', () => this.stopGoingBack?.());
    if (!this.address) {
      this.loadFailed();
    }
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.stopGoingBack?.();
    this.props.params.reloadData?.();
  }

  /** Whether the back key has done something here. */
  private readonly goBackInPage = (): boolean => {
    if (this.onSuperBackClicked()) {
      return true;
    }
    if (this.backButtonEnabled) {
      this.webView?.goBack();
    }
    return this.backButtonEnabled;
  };

  private readonly keepWebView = (view: WebViewHandle | null) => {
    this.webView = view;
    this.store.webviewRef = view;
  };

  private readonly loadFailed = () => {
    this.hidenHUDLoading();
    this.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('baseWebViewPage.loadFailedTip'),
      cancelable: false,
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.goBack(),
    });
  };

  /** Payments lead into another app. */
  private readonly mayOpen = (address: string): boolean => {
    if (!address.startsWith('weixin://')) {
      return true;
    }
    openUrl(address).catch((failure) => Log_W('No app opens the payment', failure));
    return false;
  };

  override render() {
    return (
      <View style={styles.whole}>
        {this.address !== '' && (
          <WebView
            ref={this.keepWebView}
            content={{ address: this.address }}
            loading={
              <ActivityIndicator size="large" color={COLOR.COLOR_2550F7} style={styles.cover} />
            }
            onMessage={(message) => this.store.onMessage(message)}
            onNavigate={({ canGoBack }) => {
              this.backButtonEnabled = canGoBack;
            }}
            onLoadStart={() => this.showHUDLoading({ delay: 1000, timeout: 30_000 })}
            onLoadEnd={this.hidenHUDLoading}
            onLoadError={this.loadFailed}
            onHttpError={this.loadFailed}
            mayOpen={this.mayOpen}
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  whole: { flex: 1, backgroundColor: COLOR.COLOR_BLACK },
  cover: { flex: 1, backgroundColor: COLOR.COLOR_WHITE },
});
