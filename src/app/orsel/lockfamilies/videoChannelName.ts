import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { settings } from '@orsel/foundation/settings';

/**
 * Returns the channel of a video call. The lock computes the same name from the same two strings: its ID and
 * a random string for the call of a visitor, its serial number and device ID for monitoring.
 */
export const videoChannelName = (first: string, second: string): Promise<string> =>
  new SystemManager().SHA256(settings.agoraAppId + first + second);
