import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { settings } from '@orsel/foundation/settings';

/**
 * Returns the name of a video channel. The lock computes it from the same two strings:
 * - for a visitor's call, the lock's device ID (or serial number) and the random string of the request
 * - for door monitoring, the lock's serial number and device ID
 */
export const videoChannelName = (first: string, second: string): Promise<string> =>
  new SystemManager().SHA256(settings.agoraAppId + first + second);
