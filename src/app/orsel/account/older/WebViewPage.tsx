/*
 * Shows a web page whose address comes from the settings, and makes the back key and the header's
 * back button step through the page's own history. The web view reports through onNavigate whether
 * it can go back, and goBackInPage uses the latest report for both controls. If loading fails, a
 * text takes the place of the web view.
 */
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { Log_D } from '@orsel/foundation/log/Log';
import { settings } from '@orsel/foundation/settings';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { NavigationOptions } from '@orsel/framework/navigationOptions';
import type { ScreenProps } from '@orsel/framework/routes';
import { addBackKeyListener } from '@platform/backKey';
import { WebView } from '@platform/webView';
import type { WebViewHandle } from '@platform/webView.types';
import { Component, createRef } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    webView: { title?: string };
  }
}

/** Shows the payment gateway's test page. */
export class WebViewPage extends Component<ScreenProps<'webView'>, { hasFailed: boolean }> {
  /**
   * Without a title the options stay empty, so the title isn't overwritten with undefined.
   */
  static readonly navigationOptions: NavigationOptions<'webView'> = ({ title }) =>
    title ? { title } : {};

  override state = { hasFailed: false };
  private readonly page = createRef<WebViewHandle>();
  /**
   * An ordinary field, not state, because it matters only at the moment of a back press and a
   * change needs no redraw. It starts as false, so going back before the first report leaves the
   * screen.
   */
  private backButtonEnabled = false;
  private removeBackKeyListener: (() => void) | undefined;

  override componentDidMount() {
    this.removeBackKeyListener = addBackKeyListener(this.goBackInPage);
    const { navigation } = this.props;
    // The screen is left only if goBackInPage returned false, that is, if the page had no history
    // to go back to.
    const goBack = () => this.goBackInPage() || navigation.goBack();
    navigation.setOptions({ headerLeft: () => <HeaderBackButton onPress={goBack} /> });
  }

  override componentWillUnmount() {
    this.removeBackKeyListener?.();
  }

  /**
   * Tells the caller whether the press was used up: true after stepping back in the page, false if
   * there was nothing to step back to.
   */
  private readonly goBackInPage = () => {
    if (this.backButtonEnabled) {
      this.page.current?.goBack();
    }
    return this.backButtonEnabled;
  };

  override render() {
    const url = settings.paymentTestPageUrl;
    if (!url) {
      // Without a configured address there is nothing to load, and the screen stays blank.
      return null;
    }
    // Nothing in this class resets hasFailed, so the text stays until the screen is opened anew.
    if (this.state.hasFailed) {
      return (
        <View style={styles.centred}>
          <Text style={textStyles.body}>renderError回调了，出现错误</Text>
        </View>
      );
    }
    return (
      <WebView
        ref={this.page}
        content={{ url }}
        loading={<ActivityIndicator size="large" color="#009b88" style={styles.centred} />}
        onNavigate={({ canGoBack }) => {
          this.backButtonEnabled = canGoBack;
        }}
        onLoadError={() => this.setState({ hasFailed: true })}
        onMessage={({ text }) => Log_D('WebViewPage message -> ', text)}
      />
    );
  }
}

const styles = StyleSheet.create({
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
