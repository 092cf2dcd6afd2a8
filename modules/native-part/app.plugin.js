const {
  AndroidConfig,
  withAndroidManifest,
  withEntitlementsPlist,
  withInfoPlist,
  withPlugins,
} = require('expo/config-plugins');
const { phoneSettings } = require('../../plugins/phoneSettings');

const { withPermissions, ensurePermissions } = AndroidConfig.Permissions;
const androidPermissions = (...names) => names.map((name) => `android.permission.${name}`);

const permissions = [
  ...androidPermissions('POST_NOTIFICATIONS'),
  // Connecting to a lock's hotspot, and listing the networks nearby
  ...androidPermissions(
    'ACCESS_WIFI_STATE',
    'CHANGE_WIFI_STATE',
    'CHANGE_NETWORK_STATE',
    'NEARBY_WIFI_DEVICES',
  ),
];

/** Allows the app to install its own updates, unless the release is for a store that forbids this. */
const withInstallPermission = (config) =>
  withAndroidManifest(config, (mod) => {
    if (!phoneSettings().androidStoreUrl) {
      ensurePermissions(mod.modResults, androidPermissions('REQUEST_INSTALL_PACKAGES'));
    }
    return mod;
  });

const withEntitlements = (config) =>
  withEntitlementsPlist(config, (mod) => {
    Object.assign(mod.modResults, {
      // For push notifications. Xcode changes the value to "production" for the App Store.
      'aps-environment': 'development',
      'com.apple.developer.networking.wifi-info': true,
      'com.apple.developer.networking.HotspotConfiguration': true,
    });
    return mod;
  });

/** Lets the app check whether a payment app is installed. iOS requires a list of the URL schemes. */
const withPaymentApps = (config) =>
  withInfoPlist(config, (mod) => {
    const schemes = mod.modResults.LSApplicationQueriesSchemes ?? [];
    mod.modResults.LSApplicationQueriesSchemes = [...schemes, 'alipay', 'alipays'];
    return mod;
  });

/** Adds the permissions and entitlements that the native modules need. */
module.exports = (config) =>
  withPlugins(config, [
    [withPermissions, permissions],
    withInstallPermission,
    withEntitlements,
    withPaymentApps,
  ]);
