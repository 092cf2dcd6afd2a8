import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { LockRecord } from '@orsel/generallock/lockCloud';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

interface LastKnown {
  users?: readonly (ListedUser | DeviceUser)[];
  /** The newest few. */
  records?: readonly LockRecord[];
  /** Those that the user has not closed. */
  reminders?: readonly ServiceReminder[];
  /** When the cloud had last heard of it, in milliseconds. */
  lastUpdate?: number;
}

/** By their serials: each list of devices may bring a new card. */
const ofLocks = new Map<string, LastKnown>();
const forget = () => ofLocks.clear();

/** What a lock's cloud has told last. The lock's screen and the lists behind it begin with it. */
export function lastKnown({ sn }: CardDeviceInfoModel): LastKnown {
  onSignOut(forget);
  const known = ofLocks.get(sn) ?? {};
  ofLocks.set(sn, known);
  return known;
}
