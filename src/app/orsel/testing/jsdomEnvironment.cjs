// jsdom with the Node globals that the in-process simulator needs.
const { TestEnvironment } = require('jest-environment-jsdom');

// Jest complains about worker processes that need over 500 ms to exit. Calling `process.exit` from the "exit"
// event skips Node's slow cleanup. Only workers have `process.send`.
if (process.send) {
  process.once('exit', () => process.exit());
}

/**
 * Caches computed styles by class, because `getByRole` reads the style of every descendant. Tests never
 * change stylesheets.
 */
function cacheStyles(getComputedStyle) {
  const cache = new Map();
  return (element, ...rest) => {
    const key = [element.tagName, element.className, element.getAttribute('style')].join('|');
    const style = cache.get(key) ?? getComputedStyle(element, ...rest);
    cache.set(key, style);
    return style;
  };
}

module.exports = class extends TestEnvironment {
  constructor(config, context) {
    super(config, context);
    const { URL, URLSearchParams, fetch, Request, Response, Headers, TextEncoder, TextDecoder } =
      globalThis;
    Object.assign(this.global, {
      URL,
      URLSearchParams,
      fetch,
      Request,
      Response,
      Headers,
      TextEncoder,
      TextDecoder,
      ArrayBuffer,
      Uint8Array,
      setImmediate,
      clearImmediate,
      structuredClone,
      AbortController,
      AbortSignal,
    });
    this.global.getComputedStyle = cacheStyles(this.global.getComputedStyle);
  }
  // By default, jsdom loads the browser version of packages, and that of `ws` only throws an error.
  exportConditions() {
    return ['node', 'node-addons'];
  }
};
