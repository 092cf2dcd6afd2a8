import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { openByFinger } from '../general/atDoor';
import { asGeneralLock } from '../general/generalLocks';
import type { Lock } from './Lock';
import { openDoor } from './openDoor';
import { reportPhone, storeKey } from './storeKey';
import {
  createLockKey,
  isDisabled,
  isFinger,
  isPhone,
  keyIdPrefixes,
  type LockKey,
  unlockModeBits,
} from './usersAndKeys';

/** Adds the phone as a key of the lock's default user. Returns the result code. */
export function bindPhone(lock: Lock): number {
  const { phoneKeyId, faults } = lock;
  const { bondResult = phoneKeyId ? 0 : 1 } = faults;
  if (bondResult === 0 && !lock.keys.some(({ id }) => id === phoneKeyId)) {
    storeKey(lock, createLockKey(phoneKeyId, '手机', 0));
    if (faults.oldCertificateRequest) {
      // Older locks don't send their serial when they request the phone's certificate, so the app can't
      // report the new key to the cloud. The simulator reports the key instead.
      reportPhone(lock, phoneKeyId);
    }
  }
  return bondResult;
}

/** Returns 0 if the lock opens, otherwise an error code. */
export function unlockWithPhone(lock: Lock): number {
  const phone = lock.keys.find(({ id }) => id === lock.phoneKeyId);
  if (!phone) {
    return BleErrorCode.BLE_CURRENT_KEY_NO_EXIT;
  }
  if (isDisabled(phone)) {
    return BleErrorCode.BLE_CURRENT_PHONE_IS_FORBIDDEN;
  }
  if (isDisabled(lock.findUser(phone.userId))) {
    return BleErrorCode.BLE_CURRENT_USER_IS_FORBIDDEN;
  }
  openDoor(lock, 'PHONE_UNLOCK_EVENT', phone.userId, phone);
  lock.world.events.add({ kind: 'world', title: `The phone opens the ${lock.model} lock` });
  return 0;
}

/** Uses a finger of `userId`, or by default any finger that can open the door. */
export function unlockWithFinger(lock: Lock, userId?: number) {
  const finger = findUsableKey(lock, unlockModeBits.finger, userId, isFinger);
  const user = finger && lock.findUser(finger.userId);
  const generalLock = asGeneralLock(lock);
  if (finger) {
    openDoor(lock, 'FINGER_UNLOCK_EVENT', finger.userId, finger);
  }
  // `openByFinger` adds its own event to the world.
  if (generalLock && user) {
    openByFinger(generalLock, user);
  } else {
    addWorldEvent(lock, finger ? 'opens' : 'rejects the fingerprint');
  }
}

/**
 * Uses a card of `userId`, or by default any card that can open the door. Key fobs, watches and phone wallets
 * count as cards. Only for Tolvin locks: the cloud of a General lock wouldn't get a record.
 */
export function unlockWithCard(lock: Lock, userId?: number) {
  const card = findUsableKey(
    lock,
    unlockModeBits.card,
    userId,
    (key) => !isFinger(key) && !isPhone(key),
  );
  if (card) {
    openDoor(lock, cardEvents[card.id.slice(0, 4)] ?? 'MKEY_UNLOCK_EVENT', card.userId, card);
  }
  addWorldEvent(lock, card ? 'opens' : 'rejects the key card');
}

/** Log events by key type. All other cards are key fobs. */
const cardEvents: Readonly<Record<string, Parameters<typeof openDoor>[1] | undefined>> = {
  [keyIdPrefixes.ic]: 'IC_CARD_UNLOCK_EVENT',
  [keyIdPrefixes.vCard]: 'CPU_CARD_UNLOCK_EVENT',
  [keyIdPrefixes.wallet]: 'WALLET_UNLOCK_EVENT',
};

const findUsableKey = (
  lock: Lock,
  unlockMode: number,
  userId: number | undefined,
  isRightType: (key: LockKey) => boolean,
) =>
  lock.keys.find(
    (one) =>
      (lock.unlockModes & unlockMode) !== 0 &&
      isRightType(one) &&
      (userId ?? one.userId) === one.userId &&
      !isDisabled(one) &&
      !isDisabled(lock.findUser(one.userId)),
  );

const addWorldEvent = ({ world, model }: Lock, result: string) =>
  world.events.add({ kind: 'world', title: `The ${model} lock ${result}` });

/** Called when the user ends management mode on the lock itself. */
export function endManagement(lock: Lock) {
  lock.isVerified = false;
  lock.send(ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI);
  lock.closeConnection();
}
