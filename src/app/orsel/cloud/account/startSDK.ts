import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { SystemManager } from '../bridges/SystemManager';
import { JPushMessageManager } from '../push/JPushMessageManager';

/** Starts the phone's services that need the user's consent. The app can do without them. */
export async function startSDK(): Promise<void> {
  if (isAndroid()) {
    await new SystemManager()
      .initLogSDK()
      .catch((error) => Log_W('The log collector did not start', error));
  }
  new JPushMessageManager().initAliPushSDK();
}
