// A screen to draw on, in the Node that also runs the simulated world.
const { TestEnvironment } = require('jest-environment-jsdom');

// Jest gives its workers half a second to end. Node would first take down all that they have loaded.
if (process.send) {
  process.once('exit', () => process.exit());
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
  }
  exportConditions() {
    return ['node', 'node-addons'];
  }
};
