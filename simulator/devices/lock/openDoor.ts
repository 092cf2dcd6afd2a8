import type { UnlockRecord } from '@orsel/cloud/api/responses/locks';
import { records } from '@orsel/foundation/constants/records';
import { decodeName } from './fields';
import type { Lock } from './Lock';
import type { LockKey } from './usersAndKeys';

const { UNLOCK_KEY_TYPE } = records;

/** Key types in the cloud's records, by event in the lock's own log. */
const keyTypes = {
  FINGER_UNLOCK_EVENT: UNLOCK_KEY_TYPE.FINGER_KEY,
  PASSWORD_UNLOCK_EVENT: UNLOCK_KEY_TYPE.PWD_KEY,
  TEMP_CODE_UNLOCK_EVENT: UNLOCK_KEY_TYPE.PWD_KEY,
  PHONE_UNLOCK_EVENT: UNLOCK_KEY_TYPE.ANDROID_BLE_KEY,
  REMOTE_UNLOCK_EVENT: UNLOCK_KEY_TYPE.REMOTE_UNLOCK,
  MKEY_UNLOCK_EVENT: UNLOCK_KEY_TYPE.BAYONET_KEY,
  IC_CARD_UNLOCK_EVENT: UNLOCK_KEY_TYPE.IC_KEY,
  CPU_CARD_UNLOCK_EVENT: UNLOCK_KEY_TYPE.V_CARD_KEY,
  WALLET_UNLOCK_EVENT: UNLOCK_KEY_TYPE.HUAWEI_KEY,
};

/** After this time, the lock locks itself again. */
export const OPEN_DURATION_MS = 5000;

export function openDoor(lock: Lock, event: keyof typeof keyTypes, userId: number, key?: LockKey) {
  const { clock } = lock.world;
  const user = lock.findUser(userId);
  const [last] = lock.unlocks;
  const record: UnlockRecord = {
    // IDs up to 1000 are reserved for the sample records.
    logId: Math.max(last?.logId ?? 0, 1000) + 1,
    time: clock.now(),
    keyType: keyTypes[event],
    operationType: 0, // normal
    userId,
    keyDisplayName: user ? decodeName(user.name) : '',
    // Assumes that the phone belongs to the signed-in user.
    currentUser: event === 'PHONE_UNLOCK_EVENT',
  };
  lock.log.add(event, userId, key);
  lock.unlocks = [record, ...lock.unlocks];
  lock.isOpen = true;
  clock.schedule(OPEN_DURATION_MS, () => {
    lock.isOpen = false;
  });
}
