const { withAppDelegate, withMainActivity } = require('expo/config-plugins');
const { edit } = require('./edit');

/**
 * The template's native projects start a component "main"; ours is registered as `name`. It is given
 * `noticeData`, the JSON text of the push whose tap started the app. On Android the activity's intent
 * brings it, but not again when the app is opened from the list of recent ones.
 */
module.exports = (config, { name }) => {
  const inActivity = [
    ['String = "main"', `String = "${name}"`],
    [
      '){})',
      `){
            override fun getLaunchOptions() = Bundle().apply {
              val isRecent = (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
              putString("noticeData", if (isRecent) null else intent.getStringExtra("noticeData"))
            }
          })`,
    ],
    ['import android.os.Build\n', 'import android.content.Intent\nimport android.os.Build\n'],
  ];
  const inDelegate = [
    ['withModuleName: "main"', `withModuleName: "${name}"`],
    [
      '    factory.startReactNative(',
      `    let notice = (launchOptions?[.remoteNotification] as? [String: Any])?.filter { $0.key != "aps" }
    let noticeData = notice.flatMap { try? JSONSerialization.data(withJSONObject: $0) }
    factory.startReactNative(`,
    ],
    [
      '      launchOptions: launchOptions)',
      `      initialProperties: noticeData.map { ["noticeData": String(decoding: $0, as: UTF8.self)] },
      launchOptions: launchOptions)`,
    ],
  ];
  return withAppDelegate(
    withMainActivity(config, (mod) => inActivity.reduce(edit, mod)),
    (mod) => inDelegate.reduce(edit, mod),
  );
};
