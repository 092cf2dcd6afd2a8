const { AndroidConfig, withEntitlementsPlist } = require('expo/config-plugins');

/** What the native part needs beyond the permissions that the app itself asks for (app.json). */
module.exports = (config) => {
  const withAndroid = AndroidConfig.Permissions.withPermissions(
    config,
    [
      // Pushes
      'POST_NOTIFICATIONS',
      // A lock's own Wi-Fi network, and the list of those around
      'ACCESS_WIFI_STATE',
      'CHANGE_WIFI_STATE',
      'CHANGE_NETWORK_STATE',
      'NEARBY_WIFI_DEVICES',
      // A newer version of the app
      'REQUEST_INSTALL_PACKAGES',
    ].map((name) => `android.permission.${name}`),
  );
  return withEntitlementsPlist(withAndroid, (mod) => {
    Object.assign(mod.modResults, {
      'aps-environment': 'development',
      'com.apple.developer.networking.wifi-info': true,
      'com.apple.developer.networking.HotspotConfiguration': true,
    });
    return mod;
  });
};
