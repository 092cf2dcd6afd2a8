import { useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { WebView as NativeWebView } from 'react-native-webview';
import type { WebViewProps } from './webView.types';

/** A page that crashes twice within this time isn't reloaded: it needs too much memory. */
const CRASH_LOOP_MS = 30_000;

export function WebView({
  ref,
  content,
  hasLiveVideo,
  loading,
  shouldOpen,
  ...props
}: WebViewProps) {
  const view = useRef<NativeWebView>(null);
  const currentUrl = useRef('');
  /** The initial value lets the first crash reload the page, even if the app has just started. */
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

  /** Reloads a page that the system has stopped to free memory. Otherwise the view stays white. */
  const recoverFromCrash = (reload: () => void) => {
    const sinceLastCrash = performance.now() - lastCrashAt.current;
    lastCrashAt.current = performance.now();
    currentUrl.current = '';
    if (sinceLastCrash > CRASH_LOOP_MS) {
      reload();
    } else {
      props.onLoadError?.();
    }
  };

  return (
    <NativeWebView
      // A new key recreates the view, because Android can't reuse it after a crash.
      key={crashCount}
      ref={view}
      style={props.style}
      source={'html' in content ? content : { uri: content.url }}
      originWhitelist={['*']}
      allowFileAccess={false}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={!hasLiveVideo}
      mediaCapturePermissionGrantType={hasLiveVideo ? 'grantIfSameHostElsePrompt' : 'prompt'}
      cacheMode="LOAD_DEFAULT"
      domStorageEnabled
      // Ignores the system's font size, which the layout of the pages doesn't support.
      textZoom={100}
      startInLoadingState={loading !== undefined}
      renderLoading={loading && (() => <View style={StyleSheet.absoluteFill}>{loading}</View>)}
      renderError={() => <View style={[StyleSheet.absoluteFill, styles.blank]} />}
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

const styles = StyleSheet.create({ blank: { backgroundColor: 'white' } });
