// In a browser, a web view is an iframe with a page from the simulator. Its origin differs from the app's, so
// page and app communicate with `window.postMessage`. pageBridge.js provides the API that pages have on a
// phone (`window.ReactNativeWebView`).
//
// The simulator serves the script as ORIGIN/pageBridge.js and adds it to every HTML document below
// /worlds/ID/net/.

/** Sent by the page to the app. */
export type PageReport =
  /** The document starts loading. */
  | { kind: 'start' }
  | { kind: 'loaded'; status: number }
  /** Sent when the page has loaded, and when its URL or title changes. */
  | { kind: 'state'; url: string; title: string; canGoBack: boolean }
  | { kind: 'message'; url: string; text: string }
  /**
   * The page opens a URL that an iframe can't show, e.g. "weixin://…". The app passes it to `shouldOpen`.
   * On a phone, `shouldOpen` is called for all URLs.
   */
  | { kind: 'open'; url: string };

/** Sent by the app to the page. */
export type WebViewCommand =
  /** On Android the event is dispatched on the document, on iOS on the window. */
  | { kind: 'message'; at: 'document' | 'window'; text: string }
  | { kind: 'script'; script: string }
  | { kind: 'back' };
