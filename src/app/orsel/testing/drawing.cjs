// A screen to draw on, in the Node that also runs the simulated world.
const { TestEnvironment } = require('jest-environment-jsdom');

// Jest gives its workers half a second to end. Node would first take down all that they have loaded.
if (process.send) {
  process.once('exit', () => process.exit());
}

/**
 * To find something by its name, the style of all that lies in it is looked up, each time in all rules.
 * The rules of a class never change here, so that whatever has the same classes has the same style.
 */
function onceForEachLook(getComputedStyle) {
  const looks = new Map();
  return (element, ...more) => {
    const look = [element.tagName, element.className, element.getAttribute('style')].join('|');
    const known = looks.get(look) ?? getComputedStyle(element, ...more);
    looks.set(look, known);
    return known;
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
    this.global.getComputedStyle = onceForEachLook(this.global.getComputedStyle);
  }
  exportConditions() {
    return ['node', 'node-addons'];
  }
};
