import { createHash } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import type { VideoChannel } from '@platform/video.types';
import { allGeneralLocks } from '../devices/general/generalLocks';
import { picture } from '../sample/urls';
import type { World } from '../world/World';
import { monitorSessions } from './DoorMonitorSessions';
import { type Ending, visits } from './Visits';

/** Endings of a visit that also end its video call. */
const endingsWithoutCall: ReadonlySet<Ending | undefined> = new Set([
  'refused',
  'interrupted',
  'left',
  'timedOut',
  'replaced',
]);

/**
 * Returns the picture that a lock's camera sends to a video channel. The channel's token is the ID of a visit
 * or a live view.
 */
export function findCameraPicture(world: World, { name, token }: VideoChannel): string | undefined {
  // The channel's name is a hash of the app ID and two more texts.
  const isHashOf = (first: string, second: string) =>
    name ===
    createHash('sha256')
      .update(settings.agoraAppId + first + second)
      .digest('hex')
      .toUpperCase();
  const visit = visits(world).find(token);
  if (visit && !endingsWithoutCall.has(visit.ending)) {
    const generalLock = allGeneralLocks(world).find(({ lock }) => lock.serial === visit.serial);
    return isHashOf(generalLock?.deviceId ?? visit.serial, visit.rand)
      ? picture('live-visitor')
      : undefined;
  }
  const session = monitorSessions(world).running.find(({ tid }) => tid === token);
  const generalLock = allGeneralLocks(world).find(({ deviceId }) => deviceId === session?.deviceId);
  return generalLock && isHashOf(generalLock.lock.serial, generalLock.deviceId)
    ? picture('live-door')
    : undefined;
}
