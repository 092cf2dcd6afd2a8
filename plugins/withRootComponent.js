const {
  withAppDelegate,
  withInfoPlist,
  withMainActivity,
  withPlugins,
} = require('expo/config-plugins');
const { replaceOnce } = require('./replaceOnce');

/**
 * Makes the Android activity start the app's root component, with the tapped push notification from the
 * activity's intent. When the user opens the app from the list of recent apps, Android passes the old intent
 * again, so the notification is ignored.
 */
const withActivity = (config, name) =>
  withMainActivity(config, (mod) =>
    [
      ['String = "main"', `String = "${name}"`],
      // Fills the empty body of the activity's delegate. If a tap on a notification restores the activity,
      // the notification arrives only after getLaunchOptions, in onNewIntent. loadApp therefore waits for it.
      [
        '){})',
        `){
            override fun getLaunchOptions() = initialProperties.apply {
              val isFromRecents = (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
              val isOutdated = isFromRecents || isRestored
              putString("noticeData", if (isOutdated) null else intent.getStringExtra("noticeData"))
            }

            /** If the activity is restored, waits for onNewIntent. Android calls it before posted tasks. */
            override fun loadApp(appKey: String?) {
              if (isRestored) {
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
        '    isRestored = savedInstanceState != null\n    super.onCreate(null)\n',
      ],
      [
        'class MainActivity : ReactActivity() {\n',
        `class MainActivity : ReactActivity() {
  /** True if Android had ended the app in the background. The intent is then outdated. */
  private var isRestored = false
  private val initialProperties = Bundle()

  /** If a tapped notification restores the app, it arrives here before React Native has started. */
  override fun onNewIntent(intent: Intent) {
    if (reactHost?.lifecycleState == LifecycleState.BEFORE_CREATE) {
      initialProperties.putString("noticeData", intent.getStringExtra("noticeData"))
    } else {
      super.onNewIntent(intent)
    }
  }

`,
      ],
    ].reduce(replaceOnce, mod),
  );

/**
 * Makes a scene start the app's root component on iOS, with the tapped push notification. With the iOS 27
 * SDK, apps without a scene crash at launch.
 */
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
        '    // SceneDelegate creates the window and starts the app.\n',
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
    // Handles the URL if another app, such as a payment app, has opened this one.
    self.scene(scene, openURLContexts: options.urlContexts)
  }
}

class ReactNativeDelegate:`,
      ],
    ].reduce(replaceOnce, mod),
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
 * Makes the native projects start the component that is registered as `name`, instead of the template's
 * "main". Its launch property `noticeData` is the JSON of the push notification that the user tapped to start
 * the app.
 */
module.exports = (config, { name }) =>
  withPlugins(config, [[withActivity, name], [withScene, name], withSceneManifest]);
