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
const { replaceOnce } = require('./replaceOnce');
const { phoneSettings } = require('./phoneSettings');

const certificateFile = join(__dirname, 'root.cer');
/** IP address of a D1 lock in its own hotspot. */
const lockAddress = '192.168.4.1';
/** The phone opens these URLs in its browser, to which the app's network rules don't apply. */
const openedInBrowser = ['platformDomainUrl', 'brandUrl'];

function readHosts() {
  if (!existsSync(certificateFile)) {
    throw new Error(
      'A phone build needs plugins/root.cer, the root certificate of the platform\'s servers (see "Phone builds" in README.md).',
    );
  }
  const settings = phoneSettings();
  const { platformUrl, secondOnlineUrl, testPlatformUrl, devPlatformUrl } = settings;
  const toHostname = (url) => new URL(url).hostname;
  const backEnds = [platformUrl, secondOnlineUrl, testPlatformUrl, devPlatformUrl];
  const pinned = backEnds.filter(Boolean).map(toHostname);
  const withoutTls = Object.entries(settings)
    .filter(([name, value]) => /^http:/.test(value) && !openedInBrowser.includes(name))
    .map(([, url]) => toHostname(url));
  const broker = settings.messageBrokerHasTls ? [] : [settings.messageBrokerHost];
  const cleartext = [lockAddress, ...broker, ...withoutTls].filter(Boolean);
  // Removes duplicates, because Android accepts each host only once.
  return {
    pinned: [...new Set(pinned)],
    cleartext: [...new Set(cleartext)].filter((host) => !pinned.includes(host)),
  };
}

/** Reads one certificate (DER or PEM) or several (PEM). Omits any text around them, which Android rejects. */
function rootCertificates() {
  const file = readFileSync(certificateFile);
  const pemCertificates = file
    .toString('latin1')
    .match(/-----BEGIN [\s\S]+?-----END CERTIFICATE-----/g);
  return (pemCertificates ?? [file]).map((certificate) => new X509Certificate(certificate));
}

/** Debug builds may connect to any host without TLS, because the development server has none. */
function buildAndroidRules({ pinned, cleartext }, isDebug) {
  const domains = (names) => names.map((name) => `    <domain>${name}</domain>`).join('\n');
  return `<network-security-config>
  <base-config cleartextTrafficPermitted="${isDebug}" />
  <domain-config cleartextTrafficPermitted="true">
${domains(cleartext)}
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

const withRuleFiles = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const createFolder = (variant, kind) => {
        const path = join(mod.modRequest.platformProjectRoot, 'app/src', variant, 'res', kind);
        mkdirSync(path, { recursive: true });
        return path;
      };
      const hosts = readHosts();
      for (const variant of ['main', 'debug', 'debugOptimized']) {
        const rules = buildAndroidRules(hosts, variant !== 'main');
        writeFileSync(join(createFolder(variant, 'xml'), 'network_rules.xml'), rules);
      }
      // As a string, a certificate is in PEM format.
      writeFileSync(join(createFolder('main', 'raw'), 'root.cer'), rootCertificates().join(''));
      return mod;
    },
  ]);

const withManifest = (config) =>
  withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    application.$['android:networkSecurityConfig'] = '@xml/network_rules';
    return mod;
  });

/**
 * iOS checks the certificate as usual in addition to the pinned keys, so the phone must trust the root
 * certificate.
 */
const withTransportSecurity = (config) =>
  withInfoPlist(config, (mod) => {
    const { pinned, cleartext } = readHosts();
    const keys = rootCertificates().map(({ publicKey }) => {
      const key = publicKey.export({ type: 'spki', format: 'der' });
      return { 'SPKI-SHA256-BASE64': createHash('sha256').update(key).digest('base64') };
    });
    const ruleByHost = (names, rule) => Object.fromEntries(names.map((name) => [name, rule]));
    mod.modResults.NSAppTransportSecurity = {
      ...mod.modResults.NSAppTransportSecurity,
      NSPinnedDomains: ruleByHost(pinned, { NSPinnedCAIdentities: keys }),
      NSExceptionDomains: ruleByHost(cleartext, { NSExceptionAllowsInsecureHTTPLoads: true }),
    };
    return mod;
  });

/** Disables the cache on disk, where iOS would store responses and session IDs without encryption. */
const withoutCacheFile = (config) =>
  withAppDelegate(config, (mod) => {
    const delegateLine = '    let delegate = ReactNativeDelegate()\n';
    return replaceOnce(mod, [
      delegateLine,
      `    URLCache.shared.diskCapacity = 0\n${delegateLine}`,
    ]);
  });

/**
 * Sets the network security rules on both platforms: the back ends must use one of the platform's root
 * certificates, and only the listed hosts may be used without TLS.
 */
module.exports = (config) =>
  withPlugins(config, [withRuleFiles, withManifest, withTransportSecurity, withoutCacheFile]);
