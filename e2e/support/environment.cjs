const { tmpdir } = require('node:os');
const { join } = require('node:path');
const { TestEnvironment } = require('jest-environment-node');

/** Saves a screenshot when a journey fails, and adds its path to the error. */
module.exports = class extends TestEnvironment {
  async handleTestEvent({ name, error, test }) {
    const { page } = this.global;
    if (name !== 'test_fn_failure' || !page) {
      return;
    }
    const path = join(tmpdir(), `lumora-journey-${Date.now()}.png`);
    const isSaved = await page.screenshot({ path }).catch(() => false);
    const line = `\nScreenshot: ${path}`;
    if (isSaved && error?.stack) {
      error.stack += line;
    } else if (isSaved) {
      // After a timeout, the error is only a text.
      test.errors.at(-1)[0] += line;
    }
  }
};
