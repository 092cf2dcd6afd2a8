import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { SystemManager } from '../bridges/SystemManager';
import { JPushMessageManager } from '../push/JPushMessageManager';

/** Starts the log collector and the push service. Both require the user's consent. */
export async function startSDK(): Promise<void> {
  if (isAndroid()) {
    await new SystemManager()
      .initLogSDK()
      .catch((error) => Log_W('The log collector could not be started', error));
  }
  new JPushMessageManager().initAliPushSDK();
}
