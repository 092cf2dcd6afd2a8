const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { withDangerousMod } = require('expo/config-plugins');

const manifest = `<manifest xmlns:android="http://schemas.android.com/apk/res/android">
  <application android:networkSecurityConfig="@xml/network_security" />
</manifest>
`;

/**
 * The hosts to which Android's release build may speak without TLS; iOS lets local addresses and
 * sockets through. Debug builds speak to any, or they wouldn't reach the development server.
 */
module.exports = (config, { hosts }) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const folder = join(mod.modRequest.platformProjectRoot, 'app/src/release');
      mkdirSync(join(folder, 'res/xml'), { recursive: true });
      writeFileSync(join(folder, 'AndroidManifest.xml'), manifest);
      writeFileSync(
        join(folder, 'res/xml/network_security.xml'),
        `<network-security-config>
  <domain-config cleartextTrafficPermitted="true">
${hosts.map((host) => `    <domain>${host}</domain>`).join('\n')}
  </domain-config>
</network-security-config>
`,
      );
      return mod;
    },
  ]);
