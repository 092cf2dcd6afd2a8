const { existsSync } = require('node:fs');
const { join } = require('node:path');
const { require: load } = require('tsx/cjs/api');

const file = 'src/app/orsel/foundation/settings.native.ts';

/** The settings of a phone build. Those of development lead to hosts that only the simulated world has. */
exports.phoneSettings = () => {
  const path = join(__dirname, '..', file);
  if (!existsSync(path)) {
    throw new Error(
      `A phone build needs ${file}, with the platform's own values (see "On a phone" in README.md).`,
    );
  }
  const { settings } = load(path, __filename);
  const ofDevelopment = Object.keys(settings).filter((name) =>
    /\.test(?![\w.-])/.test(JSON.stringify(settings[name])),
  );
  if (ofDevelopment.length > 0) {
    throw new Error(`${file} has values of development: ${ofDevelopment.join(', ')}.`);
  }
  return settings;
};
