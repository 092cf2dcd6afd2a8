import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { settings } from '@orsel/foundation/settings';

/**
 * Returns the channel of a video call with a lock. The lock computes the same name from the same two strings.
 */
export const videoChannelName = (first: string, second: string): Promise<string> =>
  new SystemManager().SHA256(settings.agoraAppId + first + second);
