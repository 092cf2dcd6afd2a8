import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { settings } from '@orsel/foundation/settings';

/** Where the phone meets a lock for a video call. The lock makes the same name of the same two texts. */
export const videoChannelName = (first: string, second: string): Promise<string> =>
  new SystemManager().SHA256(settings.agoraAppId + first + second);
