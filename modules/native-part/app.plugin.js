const {
  AndroidConfig,
  withAndroidManifest,
  withEntitlementsPlist,
  withInfoPlist,
  withPlugins,
} = require('expo/config-plugins');
const { phoneSettings } = require('../../plugins/phoneSettings');

const { withPermissions, ensurePermissions } = AndroidConfig.Permissions;
const named = (...names) => names.map((name) => `android.permission.${name}`);

const permissions = [
  // Pushes
  ...named('POST_NOTIFICATIONS'),
  // A lock's own Wi-Fi network, and the list of those around
  ...named('ACCESS_WIFI_STATE', 'CHANGE_WIFI_STATE', 'CHANGE_NETWORK_STATE', 'NEARBY_WIFI_DEVICES'),
];

/** Newer versions of the app, where the store doesn't keep their installation to itself. */
const withInstalling = (config) =>
  withAndroidManifest(config, (mod) => {
    if (!phoneSettings().androidStoreUrl) {
      ensurePermissions(mod.modResults, named('REQUEST_INSTALL_PACKAGES'));
    }
    return mod;
  });

const withEntitlements = (config) =>
  withEntitlementsPlist(config, (mod) => {
    Object.assign(mod.modResults, {
      'aps-environment': 'development',
      'com.apple.developer.networking.wifi-info': true,
      'com.apple.developer.networking.HotspotConfiguration': true,
    });
    return mod;
  });

/** An iPhone tells only whoever names them whether these apps are there to pay with. */
const withPaymentApps = (config) =>
  withInfoPlist(config, (mod) => {
    const known = mod.modResults.LSApplicationQueriesSchemes ?? [];
    mod.modResults.LSApplicationQueriesSchemes = [...known, 'alipay', 'alipays'];
    return mod;
  });

/** What the native part needs beyond the permissions that the app itself asks for (app.json). */
module.exports = (config) =>
  withPlugins(config, [
    [withPermissions, permissions],
    withInstalling,
    withEntitlements,
    withPaymentApps,
  ]);
