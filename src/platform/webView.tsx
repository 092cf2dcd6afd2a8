import { useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { WebView as NativeWebView } from 'react-native-webview';
import type { WebViewProps } from './webView.types';

/** In ms. A page that ends again so soon is too much for the phone, and would do so for ever. */
const CRASH_LOOP_MS = 30_000;

export function WebView({ ref, content, isCall, loading, shouldOpen, ...props }: WebViewProps) {
  const view = useRef<NativeWebView>(null);
  const currentUrl = useRef('');
  const lastCrashAt = useRef(-CRASH_LOOP_MS);
  const [crashCount, setCrashCount] = useState(0);
  useImperativeHandle(ref, () => ({
    get url() {
      return currentUrl.current;
    },
    postMessage: (text) => view.current?.postMessage(text),
    runScript: (script) => view.current?.injectJavaScript(script),
    goBack: () => view.current?.goBack(),
  }));

  /** The phone needed the page's memory, mostly for an app in front of this one. A white view is left. */
  const recoverFromCrash = (begin: () => void) => {
    const life = performance.now() - lastCrashAt.current;
    lastCrashAt.current = performance.now();
    currentUrl.current = '';
    if (life > CRASH_LOOP_MS) {
      begin();
    } else {
      props.onLoadError?.();
    }
  };

  return (
    <NativeWebView
      // Android's view ends with its page.
      key={crashCount}
      ref={view}
      style={props.style}
      source={'html' in content ? content : { uri: content.url }}
      originWhitelist={['*']}
      allowFileAccess={false}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={!isCall}
      mediaCapturePermissionGrantType={isCall ? 'grantIfSameHostElsePrompt' : 'prompt'}
      cacheMode="LOAD_DEFAULT"
      domStorageEnabled
      // Pages are laid out for texts of their own size, whatever that of the system's.
      textZoom={100}
      startInLoadingState={loading !== undefined}
      renderLoading={loading && (() => <View style={StyleSheet.absoluteFill}>{loading}</View>)}
      renderError={() => <View style={[StyleSheet.absoluteFill, styles.nothing]} />}
      onMessage={({ nativeEvent }) =>
        props.onMessage?.({ text: nativeEvent.data, url: nativeEvent.url })
      }
      onNavigationStateChange={({ url, title, canGoBack }) => {
        currentUrl.current = url;
        props.onNavigate?.({ url, title, canGoBack });
      }}
      onLoadStart={() => props.onLoadStart?.()}
      onLoadEnd={() => props.onLoadEnd?.()}
      onError={() => props.onLoadError?.()}
      onHttpError={({ nativeEvent }) => props.onHttpError?.(nativeEvent.statusCode)}
      onContentProcessDidTerminate={() => recoverFromCrash(() => view.current?.reload())}
      onRenderProcessGone={() => recoverFromCrash(() => setCrashCount(crashCount + 1))}
      onShouldStartLoadWithRequest={shouldOpen && (({ url }) => shouldOpen(url))}
    />
  );
}

const styles = StyleSheet.create({ nothing: { backgroundColor: 'white' } });
