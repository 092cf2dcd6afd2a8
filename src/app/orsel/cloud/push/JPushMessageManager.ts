import { identity } from '@orsel/foundation/constants/identity';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { bridgeTo } from '../bridges/wrapNativeModule';

const { ask, tell } = bridgeTo('JPushMessageModule', JPushMessageModule);
const start = tell('initAliPushSDK');
const askForId = ask('getRegistrationID');
const { IOS_ALIPUSH_APPKEY, IOS_ALIPUSH_APPSECRET } = identity.APP_DEVELOPER;

// In milliseconds.
const PATIENCE = 5000;
const GAP = 500;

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
  readonly getRegistrationID = () => askForId().catch(() => '');

  /**
   * For a sign-in, which ties the user's pushes to the phone. The service gives an id only once it has reached
   * its own server: on a first start that may be later. Empty when none comes.
   */
  async awaitRegistrationID(): Promise<string> {
    let id = await this.getRegistrationID();
    if (!id) {
      // It may have started without a network.
      this.initAliPushSDK();
    }
    for (let waited = 0; !id && waited < PATIENCE; waited += GAP) {
      await new Promise((resolve) => setTimeout(resolve, GAP));
      id = await this.getRegistrationID();
    }
    return id;
  }

  /** Whether the user allows notifications. */
  readonly checkAllowNotification = ask('checkAllowNotification');
  readonly startNotificationSetting = tell('startNotificationSetting');
}
