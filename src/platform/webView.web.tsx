import { type CSSProperties, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { device } from './device';
import { fromSimulatorUrl, toSimulatorUrl } from './simulated/network';
import type { PageReport, WebViewCommand } from './simulated/pages.types';
import { currentWorld } from './simulated/world';
import type { WebViewProps } from './webView.types';

const FRAME: CSSProperties = { border: 0, width: '100%', height: '100%' };
/** A loaded page reports its state at most this long before or after the iframe's "load" event. */
const PAGE_REPORT_TIMEOUT_MS = 1000;

export function WebView(props: WebViewProps) {
  const { ref, content, style, loading } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  /** As on a phone, `onLoadStart` is first called before the server responds. */
  const hasCalledOnLoadStart = useRef(false);
  /** True between a page's "start" report and the iframe's "load" event. */
  const isPageLoading = useRef(false);
  const lastStateReportAt = useRef(0);
  const url = useRef('');
  const failureTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const send = (message: WebViewCommand) =>
    frame.current?.contentWindow?.postMessage({ webView: message }, '*');
  useImperativeHandle(ref, () => ({
    get url() {
      return url.current;
    },
    postMessage: (text) =>
      send({ kind: 'message', at: device.os === 'android' ? 'document' : 'window', text }),
    runScript: (script) => send({ kind: 'script', script }),
    goBack: () => send({ kind: 'back' }),
  }));

  useLayoutEffect(() => {
    if (!hasCalledOnLoadStart.current) {
      hasCalledOnLoadStart.current = true;
      props.onLoadStart?.();
    }
  }, [props]);

  // A layout effect, so that it runs before the page can send a report.
  useLayoutEffect(() => {
    const handleReport = ({ source, data }: MessageEvent<{ webView?: PageReport } | undefined>) => {
      if (source === frame.current?.contentWindow && data?.webView) {
        if (data.webView.kind === 'start') {
          isPageLoading.current = true;
        } else if (data.webView.kind === 'state') {
          lastStateReportAt.current = Date.now();
        }
        url.current = nextUrl(data.webView, url.current);
        callHandlers(data.webView, props);
      }
    };
    window.addEventListener('message', handleReport);
    return () => window.removeEventListener('message', handleReport);
  }, [props]);
  useLayoutEffect(() => () => clearTimeout(failureTimer.current), []);

  /**
   * Handles the iframe's "load" event. It fires when a page has loaded, when a page couldn't be loaded, and
   * after a navigation within a page. Only a page that has loaded sends reports. So without a recent report,
   * loading has failed.
   */
  const handleFrameLoad = () => {
    const loadedAt = Date.now();
    clearTimeout(failureTimer.current);
    if (isPageLoading.current) {
      isPageLoading.current = false;
      setState('shown');
      return;
    }
    failureTimer.current = setTimeout(() => {
      const hasFailed =
        !isPageLoading.current && lastStateReportAt.current < loadedAt - PAGE_REPORT_TIMEOUT_MS;
      setState(hasFailed ? 'failed' : 'shown');
      if (hasFailed) {
        url.current = '';
        props.onLoadError?.();
        props.onLoadEnd?.();
      }
      // Resets the flag in case the "start" report has arrived after the "load" event.
      isPageLoading.current = false;
    }, PAGE_REPORT_TIMEOUT_MS);
  };

  return (
    <View style={[styles.view, style]}>
      <iframe
        ref={frame}
        title="Web page"
        style={FRAME}
        onLoad={handleFrameLoad}
        {...iframeProps(content)}
      />
      {state === 'loading' && loading && <View style={StyleSheet.absoluteFill}>{loading}</View>}
      {/* Covers the browser's error page. */}
      {state === 'failed' && <View style={[StyleSheet.absoluteFill, styles.blank]} />}
    </View>
  );
}

function iframeProps(content: WebViewProps['content']) {
  if ('url' in content) {
    return { src: toSimulatorUrl(content.url) };
  }
  const bridge = `<script src="${currentWorld().simulator}/pageBridge.js"></script>`;
  // The sandbox gives the page an opaque origin, so that it can't access the app.
  return { srcDoc: bridge + content.html, sandbox: 'allow-scripts' };
}

/** Returns the URL of the view after a report from its page. */
function nextUrl(report: PageReport, currentUrl: string): string {
  switch (report.kind) {
    case 'start':
      return '';
    case 'state':
    case 'message':
      return fromSimulatorUrl(report.url);
    default:
      return currentUrl;
  }
}

function callHandlers(report: PageReport, props: WebViewProps) {
  switch (report.kind) {
    case 'start':
      // For the first page, this is the second call. Handlers of `onLoadStart` must allow this.
      props.onLoadStart?.();
      break;
    case 'loaded':
      if (report.status >= 400) {
        props.onHttpError?.(report.status);
      }
      props.onLoadEnd?.();
      break;
    case 'state': {
      const { title, canGoBack } = report;
      props.onNavigate?.({ url: fromSimulatorUrl(report.url), title, canGoBack });
      break;
    }
    case 'message':
      props.onMessage?.({ text: report.text, url: fromSimulatorUrl(report.url) });
      break;
    case 'open':
      // The result doesn't matter: the iframe can't open these URLs anyway.
      props.shouldOpen?.(report.url);
      break;
  }
}

const styles = StyleSheet.create({ view: { flex: 1 }, blank: { backgroundColor: 'white' } });
