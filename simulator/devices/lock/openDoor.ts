import type { UnlockRecord } from '@orsel/cloud/api/responses/locks';
import { records } from '@orsel/foundation/constants/records';
import { decodeName } from './fields';
import type { Lock } from './Lock';
import type { LockKey } from './usersAndKeys';

const { UNLOCK_KEY_TYPE: key } = records;

/** How the lock notes it for itself, and what its cloud calls the same. */
const keyTypes = {
  FINGER_UNLOCK_EVENT: key.FINGER_KEY,
  PASSWORD_UNLOCK_EVENT: key.PWD_KEY,
  TEMP_CODE_UNLOCK_EVENT: key.PWD_KEY,
  PHONE_UNLOCK_EVENT: key.ANDROID_BLE_KEY,
  REMOTE_UNLOCK_EVENT: key.REMOTE_UNLOCK,
  MKEY_UNLOCK_EVENT: key.BAYONET_KEY,
  IC_CARD_UNLOCK_EVENT: key.IC_KEY,
  CPU_CARD_UNLOCK_EVENT: key.V_CARD_KEY,
  WALLET_UNLOCK_EVENT: key.HUAWEI_KEY,
};

/** The lock locks itself again. */
export const OPEN_DURATION_MS = 5000;

export function openDoor(lock: Lock, way: keyof typeof keyTypes, userId: number, opener?: LockKey) {
  const { clock } = lock.world;
  const user = lock.findUser(userId);
  const [last] = lock.unlocks;
  const record: UnlockRecord = {
    logId: Math.max(last?.logId ?? 0, 1000) + 1,
    time: clock.now(),
    keyType: keyTypes[way],
    operationType: 0,
    userId,
    keyDisplayName: user ? decodeName(user.name) : '',
    // The person with the phone is the one who looks.
    currentUser: way === 'PHONE_UNLOCK_EVENT',
  };
  lock.log.add(way, userId, opener);
  lock.unlocks = [record, ...lock.unlocks];
  lock.isOpen = true;
  clock.schedule(OPEN_DURATION_MS, () => {
    lock.isOpen = false;
  });
}
