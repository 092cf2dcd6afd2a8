import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { settings } from '@orsel/foundation/settings';

/**
 * Returns the name of a video channel. The lock computes it from the same two strings:
 * - for a visitor's call, the lock's device ID and the random string of the request. If the request has no
 *   device ID, the lock's serial number replaces it.
 * - for door monitoring, the lock's serial number and device ID
 */
export const videoChannelName = (first: string, second: string): Promise<string> =>
  new SystemManager().SHA256(settings.agoraAppId + first + second);
