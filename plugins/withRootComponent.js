const { withAppDelegate, withMainActivity } = require('expo/config-plugins');

/** The template's native projects ask for a component "main"; ours is registered as `name`. */
module.exports = (config, { name }) => {
  const ask = (mod) => {
    if (!mod.modResults.contents.includes('"main"')) {
      throw new Error(
        `The native project doesn't ask for "main": it can't be made to ask for ${name}`,
      );
    }
    mod.modResults.contents = mod.modResults.contents.replace('"main"', `"${name}"`);
    return mod;
  };
  return withAppDelegate(withMainActivity(config, ask), ask);
};
