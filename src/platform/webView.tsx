import { useImperativeHandle, useRef } from 'react';
import { WebView as NativeWebView } from 'react-native-webview';
import type { WebViewProps } from './webView.types';

export function WebView({ ref, content, loading, mayOpen, ...props }: WebViewProps) {
  const view = useRef<NativeWebView>(null);
  const address = useRef('');
  useImperativeHandle(ref, () => ({
    get address() {
      return address.current;
    },
    postMessage: (text) => view.current?.postMessage(text),
    runScript: (script) => view.current?.injectJavaScript(script),
    goBack: () => view.current?.goBack(),
  }));
  return (
    <NativeWebView
      ref={view}
      style={props.style}
      source={'html' in content ? content : { uri: content.address }}
      originWhitelist={['*']}
      allowFileAccess={false}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      allowsInlineMediaPlayback
      cacheMode="LOAD_DEFAULT"
      domStorageEnabled
      startInLoadingState={loading !== undefined}
      renderLoading={loading && (() => loading)}
      onMessage={({ nativeEvent }) =>
        props.onMessage?.({ text: nativeEvent.data, address: nativeEvent.url })
      }
      onNavigationStateChange={({ url, title, canGoBack }) => {
        address.current = url;
        props.onNavigate?.({ address: url, title, canGoBack });
      }}
      onLoadStart={() => props.onLoadStart?.()}
      onLoadEnd={() => props.onLoadEnd?.()}
      onError={() => props.onLoadError?.()}
      onHttpError={({ nativeEvent }) => props.onHttpError?.(nativeEvent.statusCode)}
      onShouldStartLoadWithRequest={mayOpen && (({ url }) => mayOpen(url))}
    />
  );
}
