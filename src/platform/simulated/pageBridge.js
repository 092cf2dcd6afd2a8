// Runs first in every simulated web page. pages.types.ts tells what it says to the app, and hears.
(() => {
  const { parent, navigation } = window;
  if (parent === window) {
    return;
  }
  const report = (message) => parent.postMessage({ webView: message }, '*');
  const getUrl = () => location.href;

  function tellState() {
    const canGoBack = navigation?.canGoBack ?? false;
    report({ kind: 'state', url: getUrl(), title: document.title, canGoBack });
  }

  window.ReactNativeWebView = {
    postMessage: (text) => report({ kind: 'message', url: getUrl(), text: String(text) }),
  };

  const orders = {
    message: ({ at, text }) =>
      window[at === 'document' ? 'document' : 'self'].dispatchEvent(
        new MessageEvent('message', { data: text }),
      ),
    // biome-ignore lint/security/noGlobalEval: running the app's scripts is what it is for.
    script: ({ script }) => window.eval(script),
    back: () => navigation?.back(),
  };
  window.addEventListener('message', (event) => {
    const order = event.source === parent && event.data?.webView;
    if (order) {
      event.stopImmediatePropagation();
      orders[order.kind](order);
    }
  });

  navigation?.addEventListener('navigate', (event) => {
    const { url } = event.destination;
    if (!/^(https?|about|blob|data):/.test(url)) {
      event.preventDefault();
      report({ kind: 'open', url });
    }
  });
  navigation?.addEventListener('currententrychange', tellState);
  // A title that comes late; there is nothing else in a head that changes.
  new MutationObserver(tellState).observe(document.head, { childList: true, subtree: true });
  window.addEventListener('load', () => {
    const [load] = performance.getEntriesByType('navigation');
    report({ kind: 'loaded', status: load?.responseStatus ?? 200 });
    tellState();
  });
  report({ kind: 'start' });
})();
