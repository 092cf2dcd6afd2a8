import { identity } from '@orsel/foundation/constants/identity';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { bridgeTo } from '../bridges/bridgeTo';

const { ask, tell } = bridgeTo('JPushMessageModule', JPushMessageModule);
const start = tell('initAliPushSDK');
const { IOS_ALIPUSH_APPKEY, IOS_ALIPUSH_APPSECRET } = identity.APP_DEVELOPER;

/** The phone's push service. */
export class JPushMessageManager {
  /** Gives back the function that ends the subscription. */
  readonly addListener = JPushMessageModule.addListener;

  /** On Android the native part has its own credentials. */
  initAliPushSDK(): void {
    if (isiOS()) {
      start(IOS_ALIPUSH_APPKEY, IOS_ALIPUSH_APPSECRET);
    } else {
      start();
    }
  }

  /** Where this phone's pushes go. */
  readonly getRegistrationID = ask('getRegistrationID');
  /** Whether the user allows notifications. */
  readonly checkAllowNotification = ask('checkAllowNotification');
  readonly startNotificationSetting = tell('startNotificationSetting');
}
