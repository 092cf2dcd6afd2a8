const {
  withAppDelegate,
  withInfoPlist,
  withMainActivity,
  withPlugins,
} = require('expo/config-plugins');
const { edit } = require('./edit');

/**
 * On Android the activity's intent brings the tapped push, but not again when the app is opened from
 * the list of recent ones.
 */
const withActivity = (config, name) =>
  withMainActivity(config, (mod) =>
    [
      ['String = "main"', `String = "${name}"`],
      [
        '){})',
        `){
            override fun getLaunchOptions() = initialProperties.apply {
              val isRecent = (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
              val isOld = isRecent || isBroughtBack
              putString("noticeData", if (isOld) null else intent.getStringExtra("noticeData"))
            }

            /** After a restart, waits for onNewIntent, which Android calls before any posted work. */
            override fun loadApp(appKey: String?) {
              if (isBroughtBack) {
                Handler(mainLooper).post { super.loadApp(appKey) }
              } else {
                super.loadApp(appKey)
              }
            }
          })`,
      ],
      ['import android.os.Build\n', 'import android.content.Intent\nimport android.os.Build\n'],
      ['import android.os.Bundle\n', 'import android.os.Bundle\nimport android.os.Handler\n'],
      [
        'import com.facebook.react.ReactActivityDelegate\n',
        'import com.facebook.react.ReactActivityDelegate\nimport com.facebook.react.common.LifecycleState\n',
      ],
      [
        '    super.onCreate(null)\n',
        '    isBroughtBack = savedInstanceState != null\n    super.onCreate(null)\n',
      ],
      [
        'class MainActivity : ReactActivity() {\n',
        `class MainActivity : ReactActivity() {
  /** True if Android had ended the app in the background. The intent is then an old one. */
  private var isBroughtBack = false
  private val initialProperties = Bundle()

  /** A tapped notification that restarts the app arrives here before React Native has started. */
  override fun onNewIntent(intent: Intent) {
    if (reactHost?.lifecycleState == LifecycleState.BEFORE_CREATE) {
      initialProperties.putString("noticeData", intent.getStringExtra("noticeData"))
    } else {
      super.onNewIntent(intent)
    }
  }

`,
      ],
    ].reduce(edit, mod),
  );

/** iOS hands the tapped push to the scene, and ends an app that has none. */
const withScene = (config, name) =>
  withAppDelegate(config, (mod) =>
    [
      [
        `#if os(iOS) || os(tvOS)
    window = UIWindow(frame: UIScreen.main.bounds)
    factory.startReactNative(
      withModuleName: "main",
      in: window,
      launchOptions: launchOptions)
#endif
`,
        '    // SceneDelegate starts the app in its window.\n',
      ],
      ['import React\n', 'import React\nimport UserNotifications\n'],
      [
        'class ReactNativeDelegate:',
        `class SceneDelegate: ExpoAppSceneDelegate {
  override func scene(
    _ scene: UIScene,
    willConnectTo session: UISceneSession,
    options: UIScene.ConnectionOptions
  ) {
    guard let windowScene = scene as? UIWindowScene,
      let app = UIApplication.shared.delegate as? AppDelegate else { return }
    let window = UIWindow(windowScene: windowScene)
    self.window = window
    app.window = window
    let push = options.notificationResponse?.notification.request.content.userInfo
    let notice = push?.filter { $0.key as? String != "aps" }
    let noticeData = notice.flatMap { try? JSONSerialization.data(withJSONObject: $0) }
    app.reactNativeFactory?.startReactNative(
      withModuleName: "${name}",
      in: window,
      initialProperties: noticeData.map { ["noticeData": String(decoding: $0, as: UTF8.self)] },
      launchOptions: nil)
    // Another app, such as a payment app, may have opened this one.
    self.scene(scene, openURLContexts: options.urlContexts)
  }
}

class ReactNativeDelegate:`,
      ],
    ].reduce(edit, mod),
  );

const scene = {
  UISceneConfigurationName: 'Default Configuration',
  UISceneDelegateClassName: '$(PRODUCT_MODULE_NAME).SceneDelegate',
};

const withSceneManifest = (config) =>
  withInfoPlist(config, (mod) => {
    mod.modResults.UIApplicationSceneManifest = {
      UIApplicationSupportsMultipleScenes: false,
      UISceneConfigurations: { UIWindowSceneSessionRoleApplication: [scene] },
    };
    return mod;
  });

/**
 * The template's native projects start a component "main"; ours is registered as `name`. It is given
 * `noticeData`, the JSON text of the push whose tap started the app.
 */
module.exports = (config, { name }) =>
  withPlugins(config, [[withActivity, name], [withScene, name], withSceneManifest]);
