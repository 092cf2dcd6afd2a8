import { type CSSProperties, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { device } from './device';
import { fromSimulatorUrl, toSimulatorUrl } from './simulated/network';
import type { PageReport, WebViewCommand } from './simulated/pages.types';
import { currentWorld } from './simulated/world';
import type { WebViewProps } from './webView.types';

const FRAME: CSSProperties = { border: 0, width: '100%', height: '100%' };
/** How far the frame's own "load" and a word of its page may lie apart, in milliseconds. */
const PAGE_REPORT_TIMEOUT_MS = 1000;

export function WebView(props: WebViewProps) {
  const { ref, content, style, loading } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  /** The first page has been told to begin, as on a phone before the server has answered. */
  const hasReportedStart = useRef(false);
  /** A page has spoken up whose "load" is still to come. */
  const isPageLoading = useRef(false);
  const lastStateAt = useRef(0);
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
    if (!hasReportedStart.current) {
      hasReportedStart.current = true;
      props.onLoadStart?.();
    }
  }, [props]);

  // Before the frame can have said anything.
  useLayoutEffect(() => {
    const handleReport = ({ source, data }: MessageEvent<{ webView?: PageReport } | undefined>) => {
      if (source === frame.current?.contentWindow && data?.webView) {
        if (data.webView.kind === 'start') {
          isPageLoading.current = true;
        } else if (data.webView.kind === 'state') {
          lastStateAt.current = Date.now();
        }
        url.current = nextUrl(data.webView, url.current);
        dispatch(data.webView, props);
      }
    };
    window.addEventListener('message', handleReport);
    return () => window.removeEventListener('message', handleReport);
  }, [props]);
  useLayoutEffect(() => () => clearTimeout(failureTimer.current), []);

  /**
   * A frame also "loads" when nothing came: then no page speaks up. And it does when the page has only
   * moved on within itself, of which that tells.
   */
  const frameLoaded = () => {
    const loaded = Date.now();
    clearTimeout(failureTimer.current);
    if (isPageLoading.current) {
      isPageLoading.current = false;
      setState('shown');
      return;
    }
    failureTimer.current = setTimeout(() => {
      const hasFailed =
        !isPageLoading.current && lastStateAt.current < loaded - PAGE_REPORT_TIMEOUT_MS;
      setState(hasFailed ? 'failed' : 'shown');
      if (hasFailed) {
        url.current = '';
        props.onLoadError?.();
        props.onLoadEnd?.();
      }
      isPageLoading.current = false;
    }, PAGE_REPORT_TIMEOUT_MS);
  };

  return (
    <View style={[styles.view, style]}>
      <iframe ref={frame} title="Web page" style={FRAME} onLoad={frameLoaded} {...page(content)} />
      {state === 'loading' && loading && <View style={StyleSheet.absoluteFill}>{loading}</View>}
      {/* Over what the browser itself says of it. */}
      {state === 'failed' && <View style={[StyleSheet.absoluteFill, styles.nothing]} />}
    </View>
  );
}

function page(content: WebViewProps['content']) {
  if ('url' in content) {
    return { src: toSimulatorUrl(content.url) };
  }
  const bridge = `<script src="${currentWorld().simulator}/pageBridge.js"></script>`;
  // Without an origin of its own: such a page must not reach the app around it.
  return { srcDoc: bridge + content.html, sandbox: 'allow-scripts' };
}

/** Where the view is once the page has said this. */
function nextUrl(report: PageReport, before: string): string {
  switch (report.kind) {
    case 'start':
      return '';
    case 'state':
    case 'message':
      return fromSimulatorUrl(report.url);
    default:
      return before;
  }
}

function dispatch(report: PageReport, props: WebViewProps) {
  switch (report.kind) {
    case 'start':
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
      props.shouldOpen?.(report.url);
      break;
  }
}

const styles = StyleSheet.create({ view: { flex: 1 }, nothing: { backgroundColor: 'white' } });
