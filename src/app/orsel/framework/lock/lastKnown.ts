import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { LockRecord } from '@orsel/generallock/lockCloud';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

interface LastKnown {
  users?: readonly (ListedUser | DeviceUser)[];
  /** Only the latest ones. */
  records?: readonly LockRecord[];
  /** Without those that the user has dismissed. */
  reminders?: readonly ServiceReminder[];
  /** When the cloud last received data from the lock, in milliseconds. */
  lastUpdate?: number;
}

/** By serial number, because a refresh of the device list may replace the card objects. */
const cache = new Map<string, LastKnown>();
const clear = () => cache.clear();

/** Returns the cached data of a lock. Its screens show this until they have loaded newer data. */
export function lastKnown({ sn }: CardDeviceInfoModel): LastKnown {
  // Each sign-out removes the callback. Until then, registering it again has no effect.
  onNextSignOut(clear);
  const cached = cache.get(sn) ?? {};
  cache.set(sn, cached);
  return cached;
}
