const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const {
  AndroidConfig,
  withAndroidManifest,
  withDangerousMod,
  withPlugins,
} = require('expo/config-plugins');

const domains = ['root', 'file', 'database', 'sharedpref', 'external'];
const nothing = domains.map((domain) => `    <exclude domain="${domain}" path="." />`).join('\n');
const rules = `<data-extraction-rules>
  <cloud-backup>
${nothing}
  </cloud-backup>
  <device-transfer>
${nothing}
  </device-transfer>
</data-extraction-rules>
`;

const withRules = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const folder = join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, 'data_extraction_rules.xml'), rules);
      return mod;
    },
  ]);

const withManifest = (config) =>
  withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    application.$['android:dataExtractionRules'] = '@xml/data_extraction_rules';
    return mod;
  });

/**
 * The keys stay in the phone, so what they encipher is of no use to another. `allowBackup` alone no longer
 * keeps Android from moving the files to a new phone.
 */
module.exports = (config) => withPlugins(config, [withRules, withManifest]);
