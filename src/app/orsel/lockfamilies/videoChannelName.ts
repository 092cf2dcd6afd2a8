import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { settings } from '@orsel/foundation/settings';

/**
 * Returns the name of a video channel. The lock computes the same name from these strings:
 * - for a visitor's call: the device ID of a General lock, or the serial number of a Tolvin lock, and the
 *   random string of the visitor's request
 * - for door monitoring: the lock's serial number and device ID
 */
export const videoChannelName = (first: string, second: string): Promise<string> =>
  new SystemManager().SHA256(settings.agoraAppId + first + second);
