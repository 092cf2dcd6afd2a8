import { type CSSProperties, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { device } from './device';
import { fromWorld, toWorld } from './simulated/network';
import type { PageOrder, PageReport } from './simulated/pages.types';
import { currentWorld } from './simulated/world';
import type { WebViewProps } from './webView.types';

const FRAME: CSSProperties = { border: 0, width: '100%', height: '100%' };
/** How far the frame's own "load" and a word of its page may lie apart, in milliseconds. */
const PATIENCE = 1000;

export function WebView(props: WebViewProps) {
  const { ref, content, style, loading } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  /** The first page has been told to begin, as on a phone before the server has answered. */
  const hasBegun = useRef(false);
  /** A page has spoken up whose "load" is still to come. */
  const isComing = useRef(false);
  const lastState = useRef(0);
  const address = useRef('');
  const watch = useRef<ReturnType<typeof setTimeout>>(undefined);

  const order = (message: PageOrder) =>
    frame.current?.contentWindow?.postMessage({ webView: message }, '*');
  useImperativeHandle(ref, () => ({
    get address() {
      return address.current;
    },
    postMessage: (text) =>
      order({ kind: 'message', at: device.os === 'android' ? 'document' : 'window', text }),
    runScript: (script) => order({ kind: 'script', script }),
    goBack: () => order({ kind: 'back' }),
  }));

  useLayoutEffect(() => {
    if (!hasBegun.current) {
      hasBegun.current = true;
      props.onLoadStart?.();
    }
  }, [props]);

  // Before the frame can have said anything.
  useLayoutEffect(() => {
    const hear = ({ source, data }: MessageEvent<{ webView?: PageReport } | undefined>) => {
      if (source === frame.current?.contentWindow && data?.webView) {
        if (data.webView.kind === 'start') {
          isComing.current = true;
        } else if (data.webView.kind === 'state') {
          lastState.current = Date.now();
        }
        address.current = addressAfter(data.webView, address.current);
        dispatch(data.webView, props);
      }
    };
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, [props]);
  useLayoutEffect(() => () => clearTimeout(watch.current), []);

  /**
   * A frame also "loads" when nothing came: then no page speaks up. And it does when the page has only
   * moved on within itself, of which that tells.
   */
  const frameLoaded = () => {
    const loaded = Date.now();
    clearTimeout(watch.current);
    if (isComing.current) {
      isComing.current = false;
      setState('shown');
      return;
    }
    watch.current = setTimeout(() => {
      const hasFailed = !isComing.current && lastState.current < loaded - PATIENCE;
      setState(hasFailed ? 'failed' : 'shown');
      if (hasFailed) {
        address.current = '';
        props.onLoadError?.();
        props.onLoadEnd?.();
      }
      isComing.current = false;
    }, PATIENCE);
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
  if ('address' in content) {
    return { src: toWorld(content.address) };
  }
  const bridge = `<script src="${currentWorld().simulator}/pageBridge.js"></script>`;
  // Without an origin of its own: such a page must not reach the app around it.
  return { srcDoc: bridge + content.html, sandbox: 'allow-scripts' };
}

/** Where the view is once the page has said this. */
function addressAfter(report: PageReport, before: string): string {
  switch (report.kind) {
    case 'start':
      return '';
    case 'state':
    case 'message':
      return fromWorld(report.address);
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
      props.onNavigate?.({ address: fromWorld(report.address), title, canGoBack });
      break;
    }
    case 'message':
      props.onMessage?.({ text: report.text, address: fromWorld(report.address) });
      break;
    case 'open':
      props.mayOpen?.(report.address);
      break;
  }
}

const styles = StyleSheet.create({ view: { flex: 1 }, nothing: { backgroundColor: 'white' } });
