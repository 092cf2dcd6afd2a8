const { existsSync } = require('node:fs');
const { join } = require('node:path');
const { require: load } = require('tsx/cjs/api');

const folder = 'src/app/orsel/foundation';
const file = `${folder}/settings.native.ts`;
/** Everybody may know these, in this repository as well. */
const open = ['customerServicePhone', 'wechatPublicAccount'];

/** With each result code on its own: a single one of development is too many. */
const settingsOf = (path) => {
  const { resultCodes, ...others } = load(join(__dirname, '..', path), __filename).settings;
  return { ...others, ...resultCodes };
};

/** Ends the build when `names` has any. */
const refuse = (problem, names) => {
  if (names.length > 0) {
    throw new Error(`${file} ${problem}: ${names.join(', ')}.`);
  }
};

/**
 * The settings of a phone build. Those of development lead to hosts that only the simulated world has, and their
 * keys and passwords are known to whoever has this repository.
 */
exports.phoneSettings = () => {
  if (!existsSync(join(__dirname, '..', file))) {
    throw new Error(
      `A phone build needs ${file}, with the platform's own values (see "On a phone" in README.md).`,
    );
  }
  const settings = settingsOf(file);
  const known = settingsOf(`${folder}/settings.ts`);
  const isMissing = (name) => settings[name] === undefined;
  refuse('lacks settings', Object.keys(known).filter(isMissing));
  const isOfDevelopment = (name) => {
    const value = settings[name];
    const text = JSON.stringify(value);
    const isSecret = typeof value !== 'boolean' && value.length !== 0 && !open.includes(name);
    return /\.test(?![\w.-])/.test(text) || (isSecret && text === JSON.stringify(known[name]));
  };
  refuse('has values of development', Object.keys(settings).filter(isOfDevelopment));
  const isBadUrl = (name) =>
    name.endsWith('Url') && settings[name] !== '' && !URL.canParse(settings[name]);
  refuse('has addresses without "https://"', Object.keys(settings).filter(isBadUrl));
  if (!settings.platformUrl) {
    throw new Error(`${file} has no platformUrl.`);
  }
  return settings;
};
