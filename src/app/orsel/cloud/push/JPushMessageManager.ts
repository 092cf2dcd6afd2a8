import { identity } from '@orsel/foundation/constants/identity';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { wrapNativeModule } from '../bridges/wrapNativeModule';

const { wrapAsync, wrapVoid } = wrapNativeModule('JPushMessageModule', JPushMessageModule);
const start = wrapVoid('initAliPushSDK');
const getId = wrapAsync('getRegistrationID');
const { IOS_ALIPUSH_APPKEY, IOS_ALIPUSH_APPSECRET } = identity.APP_DEVELOPER;

// In milliseconds.
const REGISTRATION_TIMEOUT_MS = 5000;
const POLL_INTERVAL_MS = 500;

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

  /** Where this phone's pushes go. Empty when the service refuses to tell: only pushes need it. */
  readonly getRegistrationID = () => getId().catch(() => '');

  /**
   * For a sign-in, which ties the user's pushes to the phone. The service gives an id only once it has reached
   * its own server: on a first start that may be later. Empty when none comes.
   */
  async waitForRegistrationID(): Promise<string> {
    let id = await this.getRegistrationID();
    if (!id) {
      // It may have started without a network.
      this.initAliPushSDK();
    }
    for (let waited = 0; !id && waited < REGISTRATION_TIMEOUT_MS; waited += POLL_INTERVAL_MS) {
      await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL_MS));
      id = await this.getRegistrationID();
    }
    return id;
  }

  /** Whether the user allows notifications. */
  readonly checkAllowNotification = wrapAsync('checkAllowNotification');
  readonly startNotificationSetting = wrapVoid('startNotificationSetting');
}
