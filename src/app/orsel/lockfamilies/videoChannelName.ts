import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { settings } from '@orsel/foundation/settings';

/**
 * Returns the name of a video channel. The lock computes the same name from these strings:
 * - for a visitor's call, its device ID and the random string of the request
 * - for door monitoring, its serial number and device ID
 */
export const videoChannelName = (first: string, second: string): Promise<string> =>
  new SystemManager().SHA256(settings.agoraAppId + first + second);
