// Runs first in each simulated web page, and connects the page with the app if it is in a web view. The
// messages are described in pages.types.ts.
(() => {
  const { parent, navigation } = window;
  if (parent === window) {
    return;
  }
  const report = (message) => parent.postMessage({ webView: message }, '*');
  const getUrl = () => location.href;

  function reportState() {
    const canGoBack = navigation?.canGoBack ?? false;
    report({ kind: 'state', url: getUrl(), title: document.title, canGoBack });
  }

  window.ReactNativeWebView = {
    postMessage: (text) => report({ kind: 'message', url: getUrl(), text: String(text) }),
  };

  const commands = {
    message: ({ at, text }) =>
      window[at === 'document' ? 'document' : 'self'].dispatchEvent(
        new MessageEvent('message', { data: text }),
      ),
    // biome-ignore lint/security/noGlobalEval: the app runs scripts in the page, as on a phone.
    script: ({ script }) => window.eval(script),
    back: () => navigation?.back(),
  };
  window.addEventListener('message', (event) => {
    const command = event.source === parent && event.data?.webView;
    if (command) {
      event.stopImmediatePropagation();
      commands[command.kind](command);
    }
  });

  navigation?.addEventListener('navigate', (event) => {
    const { url } = event.destination;
    if (!/^(https?|about|blob|data):/.test(url)) {
      event.preventDefault();
      report({ kind: 'open', url });
    }
  });
  navigation?.addEventListener('currententrychange', reportState);
  // Reports changes of the title. Observes the whole head, because it doesn't contain the title element yet.
  new MutationObserver(reportState).observe(document.head, { childList: true, subtree: true });
  window.addEventListener('load', () => {
    const [load] = performance.getEntriesByType('navigation');
    report({ kind: 'loaded', status: load?.responseStatus ?? 200 });
    reportState();
  });
  report({ kind: 'start' });
})();
