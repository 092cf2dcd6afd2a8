import type { DeviceUser } from '@orsel/cloud/api/answers/d1';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { LockRecord } from '@orsel/generallock/lockCloud';
import type { ListedUser } from '@orsel/lockfamilies/localmanager/users';

interface LastKnown {
  users?: readonly (ListedUser | DeviceUser)[];
  /** The newest few. */
  records?: readonly LockRecord[];
}

const ofCards = new WeakMap<CardDeviceInfoModel, LastKnown>();

/** What a lock's cloud has told last. The lists behind the lock's screen begin with it. */
export function lastKnown(card: CardDeviceInfoModel): LastKnown {
  const known = ofCards.get(card) ?? {};
  ofCards.set(card, known);
  return known;
}
