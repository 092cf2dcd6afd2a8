const { existsSync } = require('node:fs');
const { join } = require('node:path');
const { require: requireTs } = require('tsx/cjs/api');

const folder = 'src/app/orsel/foundation';
const file = `${folder}/settings.native.ts`;
/** These settings may have the same values in a release as in development, because they aren't secret. */
const publicSettings = ['customerServicePhone', 'wechatPublicAccount'];

/** Moves the result codes to the top level, so that the checks below cover each of them. */
const loadSettings = (path) => {
  const { resultCodes, ...otherSettings } = requireTs(
    join(__dirname, '..', path),
    __filename,
  ).settings;
  return { ...otherSettings, ...resultCodes };
};

const throwIfAny = (problem, names) => {
  if (names.length > 0) {
    throw new Error(`${file} ${problem}: ${names.join(', ')}.`);
  }
};

/**
 * Returns the settings for a phone build. Throws if values from `settings.ts` are left: the hosts in that
 * file exist only in the simulated world, and its keys and passwords aren't secret.
 */
exports.phoneSettings = () => {
  if (!existsSync(join(__dirname, '..', file))) {
    throw new Error(
      `A phone build needs ${file}, with the platform's own values (see "Phone builds" in README.md).`,
    );
  }
  const settings = loadSettings(file);
  const developmentSettings = loadSettings(`${folder}/settings.ts`);
  const isMissing = (name) => settings[name] === undefined;
  throwIfAny('lacks settings', Object.keys(developmentSettings).filter(isMissing));
  const isDevelopmentValue = (name) => {
    const value = settings[name];
    const json = JSON.stringify(value);
    const mustDiffer =
      typeof value !== 'boolean' && value.length !== 0 && !publicSettings.includes(name);
    return (
      // The hosts of the simulated world end in ".test".
      /\.test(?![\w.-])/.test(json) ||
      (mustDiffer && json === JSON.stringify(developmentSettings[name]))
    );
  };
  throwIfAny('has values of development', Object.keys(settings).filter(isDevelopmentValue));
  const isBadUrl = (name) =>
    name.endsWith('Url') && settings[name] !== '' && !URL.canParse(settings[name]);
  throwIfAny('has invalid URLs', Object.keys(settings).filter(isBadUrl));
  if (!settings.platformUrl) {
    throw new Error(`${file} has no platformUrl.`);
  }
  return settings;
};
