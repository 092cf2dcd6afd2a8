const { createHash, X509Certificate } = require('node:crypto');
const { existsSync, mkdirSync, readFileSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const {
  AndroidConfig,
  withAndroidManifest,
  withAppDelegate,
  withDangerousMod,
  withInfoPlist,
  withPlugins,
} = require('expo/config-plugins');
const { edit } = require('./edit');
const { phoneSettings } = require('./phoneSettings');

const certificate = join(__dirname, 'root.cer');
/** A lock on its own Wi-Fi network. */
const lock = '192.168.4.1';
/** Their pages open in the phone's browser, which has rules of its own. */
const openedElsewhere = ['platformDomainUrl', 'brandUrl'];

function hosts() {
  if (!existsSync(certificate)) {
    throw new Error(
      'A phone build needs plugins/root.cer, the root certificate of the platform\'s servers (see "On a phone" in README.md).',
    );
  }
  const settings = phoneSettings();
  const { platformUrl, secondOnlineUrl, testPlatformUrl, devPlatformUrl } = settings;
  const hostOf = (address) => new URL(address).hostname;
  const backEnds = [platformUrl, secondOnlineUrl, testPlatformUrl, devPlatformUrl];
  const pinned = backEnds.filter(Boolean).map(hostOf);
  const withoutTls = Object.entries(settings)
    .filter(([name, value]) => /^http:/.test(value) && !openedElsewhere.includes(name))
    .map(([, address]) => hostOf(address));
  const broker = settings.messageBrokerHasTls ? [] : [settings.messageBrokerHost];
  const plain = [lock, ...broker, ...withoutTls].filter(Boolean);
  // Android refuses a host that is named twice.
  return {
    pinned: [...new Set(pinned)],
    plain: [...new Set(plain)].filter((host) => !pinned.includes(host)),
  };
}

/** The file has one in either form, or several as text. Android would refuse whatever else stands between them. */
function roots() {
  const file = readFileSync(certificate);
  const texts = file.toString('latin1').match(/-----BEGIN [\s\S]+?-----END CERTIFICATE-----/g);
  return (texts ?? [file]).map((one) => new X509Certificate(one));
}

/** Debug builds speak to every host without TLS, or they wouldn't reach the development server. */
function rulesForAndroid({ pinned, plain }, isDebug) {
  const domains = (names) => names.map((name) => `    <domain>${name}</domain>`).join('\n');
  return `<network-security-config>
  <base-config cleartextTrafficPermitted="${isDebug}" />
  <domain-config cleartextTrafficPermitted="true">
${domains(plain)}
  </domain-config>
  <domain-config>
${domains(pinned)}
    <trust-anchors>
      <certificates src="@raw/root" />
    </trust-anchors>
  </domain-config>
</network-security-config>
`;
}

const withFiles = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const folder = (variant, kind) => {
        const path = join(mod.modRequest.platformProjectRoot, 'app/src', variant, 'res', kind);
        mkdirSync(path, { recursive: true });
        return path;
      };
      const named = hosts();
      for (const variant of ['main', 'debug', 'debugOptimized']) {
        const rules = rulesForAndroid(named, variant !== 'main');
        writeFileSync(join(folder(variant, 'xml'), 'network_rules.xml'), rules);
      }
      writeFileSync(join(folder('main', 'raw'), 'root.cer'), roots().join(''));
      return mod;
    },
  ]);

const withManifest = (config) =>
  withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    application.$['android:networkSecurityConfig'] = '@xml/network_rules';
    return mod;
  });

/** iPhones ask for a pinned key beside their own check, so they have to know the root as well. */
const withTransportSecurity = (config) =>
  withInfoPlist(config, (mod) => {
    const { pinned, plain } = hosts();
    const keys = roots().map(({ publicKey }) => {
      const key = publicKey.export({ type: 'spki', format: 'der' });
      return { 'SPKI-SHA256-BASE64': createHash('sha256').update(key).digest('base64') };
    });
    const each = (names, rule) => Object.fromEntries(names.map((name) => [name, rule]));
    mod.modResults.NSAppTransportSecurity = {
      ...mod.modResults.NSAppTransportSecurity,
      NSPinnedDomains: each(pinned, { NSPinnedCAIdentities: keys }),
      NSExceptionDomains: each(plain, { NSExceptionAllowsInsecureHTTPLoads: true }),
    };
    return mod;
  });

/** An iPhone would keep answers, and the session ids of their requests, in a plain file. */
const withoutCacheFile = (config) =>
  withAppDelegate(config, (mod) => {
    const start = '    let delegate = ReactNativeDelegate()\n';
    return edit(mod, [start, `    URLCache.shared.diskCapacity = 0\n${start}`]);
  });

/**
 * What both phones' own network rules say: the back ends have to show one of the platform's root
 * certificates, and only the named hosts are spoken to without TLS.
 */
module.exports = (config) =>
  withPlugins(config, [withFiles, withManifest, withTransportSecurity, withoutCacheFile]);
