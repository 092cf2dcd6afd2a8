// In the browser a web view is a frame, and the frame's page belongs to the simulator, another
// origin than the app. They speak through window.postMessage with the help of pageBridge.js, which
// gives pages what they find on a phone (window.ReactNativeWebView).
//
// The simulator serves that file as ORIGIN/pageBridge.js, and begins every HTML document below
// /worlds/ID/net/ with <script src="/pageBridge.js"></script>.

/** From the page to the app. */
export type PageReport =
  /** The document begins to load. */
  | { kind: 'start' }
  | { kind: 'loaded'; status: number }
  /** After it has loaded, and whenever it has moved on within itself. */
  | { kind: 'state'; url: string; title: string; canGoBack: boolean }
  | { kind: 'message'; url: string; text: string }
  /**
   * It leads to an address that no frame can show ("weixin://…"). Only about these is the app
   * asked here; a phone asks about every address.
   */
  | { kind: 'open'; url: string };

/** From the app to the page. */
export type WebViewCommand =
  /** On Android it is raised at the document, on iOS at the window. */
  | { kind: 'message'; at: 'document' | 'window'; text: string }
  | { kind: 'script'; script: string }
  | { kind: 'back' };
