import type { ReactElement, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** Shows a page, which gets no access to the phone's files. */
export interface WebViewProps {
  ref?: Ref<WebViewHandle>;
  content: { url: string } | { html: string };
  style?: StyleProp<ViewStyle>;
  /**
   * The user is in a call with the page: it may listen and play by itself. An iPhone would ask anew each time, though
   * the app has leave, and want a tap first.
   */
  isCall?: boolean;
  /** Covers the view until its first page has loaded. */
  loading?: ReactElement;
  onMessage?: (message: PageMessage) => void;
  onNavigate?: (state: PageState) => void;
  onLoadStart?: () => void;
  onLoadEnd?: () => void;
  /** Nothing came. */
  onLoadError?: () => void;
  /** The server sent a page with an error status. */
  onHttpError?: (status: number) => void;
  /** Asked before the page leads to an address; false leaves the view where it is. */
  shouldOpen?: (url: string) => boolean;
}

export interface WebViewHandle {
  /** Of the page on show; empty until it is known. */
  readonly url: string;
  /** Reaches the page as a "message" event. */
  postMessage(text: string): void;
  runScript(script: string): void;
  goBack(): void;
}

/** What a page posted through window.ReactNativeWebView. */
export interface PageMessage {
  text: string;
  /** Of the page that sent it. */
  url: string;
}

export interface PageState {
  url: string;
  title: string;
  canGoBack: boolean;
}
