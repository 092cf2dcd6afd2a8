import type { ReactElement, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** Shows a web page without access to the phone's files. */
export interface WebViewProps {
  ref?: Ref<WebViewHandle>;
  content: { url: string } | { html: string };
  style?: StyleProp<ViewStyle>;
  /**
   * For video calls: lets the page use the microphone without a prompt, and play sound without a tap.
   * Otherwise iOS would show the prompt and wait for the tap in each call.
   */
  hasLiveVideo?: boolean;
  /** Covers the view until the first page has loaded. */
  loading?: ReactElement;
  onMessage?: (message: PageMessage) => void;
  onNavigate?: (state: PageState) => void;
  onLoadStart?: () => void;
  onLoadEnd?: () => void;
  /** Called when a page can't be loaded, or keeps crashing. */
  onLoadError?: () => void;
  onHttpError?: (status: number) => void;
  /** Called before the page opens a URL. Return false to stay on the page. */
  shouldOpen?: (url: string) => boolean;
}

export interface WebViewHandle {
  /** URL of the current page; empty until it is known. */
  readonly url: string;
  /** Dispatches a "message" event in the page. */
  postMessage(text: string): void;
  runScript(script: string): void;
  goBack(): void;
}

/** A message that the page sent with `window.ReactNativeWebView.postMessage`. */
export interface PageMessage {
  text: string;
  /** URL of the page that sent the message. */
  url: string;
}

export interface PageState {
  url: string;
  title: string;
  canGoBack: boolean;
}
