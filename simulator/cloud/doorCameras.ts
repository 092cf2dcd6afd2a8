import { createHash } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import type { VideoChannel } from '@platform/video.types';
import { allGeneralLocks } from '../devices/general/generalLocks';
import { picture } from '../sample/urls';
import type { World } from '../world/World';
import { monitorSessions } from './DoorMonitorSessions';
import { type Ending, visits } from './Visits';

/** The lock hangs up, whether or not the phone does. */
const hungUp: ReadonlySet<Ending | undefined> = new Set([
  'refused',
  'interrupted',
  'left',
  'timedOut',
  'replaced',
]);

/**
 * What a lock's camera shows to those who meet the lock in this channel. Each side makes the name by
 * itself, and the cloud has given both the token, which is that of the visit or of the look.
 */
export function findCameraPicture(world: World, { name, token }: VideoChannel): string | undefined {
  const isNamed = (first: string, second: string) =>
    name ===
    createHash('sha256')
      .update(settings.agoraAppId + first + second)
      .digest('hex')
      .toUpperCase();
  const visit = visits(world).find(token);
  if (visit && !hungUp.has(visit.ending)) {
    const generalLock = allGeneralLocks(world).find(({ lock }) => lock.serial === visit.serial);
    return isNamed(generalLock?.deviceId ?? visit.serial, visit.rand)
      ? picture('live-visitor')
      : undefined;
  }
  const look = monitorSessions(world).running.find(({ tid }) => tid === token);
  const generalLock = allGeneralLocks(world).find(({ deviceId }) => deviceId === look?.deviceId);
  return generalLock && isNamed(generalLock.lock.serial, generalLock.deviceId)
    ? picture('live-door')
    : undefined;
}
