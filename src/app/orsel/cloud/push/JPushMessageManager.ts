import { identity } from '@orsel/foundation/constants/identity';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { wrapNativeModule } from '../bridges/wrapNativeModule';

const { wrapAsync, wrapVoid } = wrapNativeModule('JPushMessageModule', JPushMessageModule);
const start = wrapVoid('initAliPushSDK');
const getId = wrapAsync('getRegistrationID');
const { IOS_ALIPUSH_APPKEY, IOS_ALIPUSH_APPSECRET } = identity.APP_DEVELOPER;

const REGISTRATION_TIMEOUT_MS = 5000;
const POLL_INTERVAL_MS = 500;

/** The phone's push service. */
export class JPushMessageManager {
  readonly addListener = JPushMessageModule.addListener;

  /** On Android, the native module has its own credentials. */
  initAliPushSDK(): void {
    if (isiOS()) {
      start(IOS_ALIPUSH_APPKEY, IOS_ALIPUSH_APPSECRET);
    } else {
      start();
    }
  }

  /** This phone's address for push messages. The app also works without one. */
  readonly getRegistrationID = () => getId().catch(() => '');

  /** Waits up to 5 s for the ID. On the first start, the push service has to request it from its server. */
  async waitForRegistrationID(): Promise<string> {
    let id = await this.getRegistrationID();
    if (!id) {
      // Starts the service again, in case there was no network the first time.
      this.initAliPushSDK();
    }
    for (let waited = 0; !id && waited < REGISTRATION_TIMEOUT_MS; waited += POLL_INTERVAL_MS) {
      await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL_MS));
      id = await this.getRegistrationID();
    }
    return id;
  }

  readonly checkAllowNotification = wrapAsync('checkAllowNotification');
  readonly startNotificationSetting = wrapVoid('startNotificationSetting');
}
