import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { openByFinger } from '../general/atDoor';
import { asGeneralLock } from '../general/generalLocks';
import type { Lock } from './Lock';
import { openDoor } from './openDoor';
import { reportPhone, storeKey } from './storeKey';
import {
  createLockKey,
  isFinger,
  isPhone,
  isSuspended,
  keyIdPrefixes,
  type LockKey,
  unlockModes,
} from './usersAndKeys';

/** The phone becomes a key of the lock's own user. Gives the result code. */
export function bindPhone(lock: Lock): number {
  const { phoneKey, faults } = lock;
  const { bondResult = phoneKey ? 0 : 1 } = faults;
  if (bondResult === 0 && !lock.keys.some(({ id }) => id === phoneKey)) {
    storeKey(lock, { ...createLockKey('androidPhone', '手机', 0), id: phoneKey });
    if (faults.oldRequest) {
      // The phone hasn't learned the lock's serial.
      reportPhone(lock, phoneKey);
    }
  }
  return bondResult;
}

/** The phone asks to open the door. Gives the result code. */
export function unlockWithPhone(lock: Lock): number {
  const phone = lock.keys.find(({ id }) => id === lock.phoneKey);
  if (!phone) {
    return BleErrorCode.BLE_CURRENT_KEY_NO_EXIT;
  }
  if (isSuspended(phone)) {
    return BleErrorCode.BLE_CURRENT_PHONE_IS_FORBIDDEN;
  }
  if (isSuspended(lock.findUser(phone.userId))) {
    return BleErrorCode.BLE_CURRENT_USER_IS_FORBIDDEN;
  }
  openDoor(lock, 'PHONE_UNLOCK_EVENT', phone.userId, phone);
  lock.world.events.add({ kind: 'world', title: `The ${lock.model} lock opens to the phone` });
  return 0;
}

/** Of anybody, or of the user who is named. */
export function unlockWithFinger(lock: Lock, whose?: number) {
  const finger = findUsableKey(lock, unlockModes.finger, whose, isFinger);
  const user = finger && lock.findUser(finger.userId);
  const generalLock = asGeneralLock(lock);
  if (finger) {
    openDoor(lock, 'FINGER_UNLOCK_EVENT', finger.userId, finger);
  }
  if (generalLock && user) {
    openByFinger(generalLock, user);
  } else {
    tellOpening(lock, finger ? 'opens' : 'takes no finger and stays closed');
  }
}

/** A key fob, a card, a watch or the wallet of a phone. */
export function unlockWithCard(lock: Lock, whose?: number) {
  const card = findUsableKey(
    lock,
    unlockModes.card,
    whose,
    (key) => !isFinger(key) && !isPhone(key),
  );
  if (card) {
    openDoor(lock, cardEvents[card.id.slice(0, 4)] ?? 'MKEY_UNLOCK_EVENT', card.userId, card);
  }
  tellOpening(lock, card ? 'opens to a card' : 'takes no card and stays closed');
}

const cardEvents: Readonly<Record<string, Parameters<typeof openDoor>[1] | undefined>> = {
  [keyIdPrefixes.ic]: 'IC_CARD_UNLOCK_EVENT',
  [keyIdPrefixes.vCard]: 'CPU_CARD_UNLOCK_EVENT',
  [keyIdPrefixes.wallet]: 'WALLET_UNLOCK_EVENT',
};

/** Only if the lock is open to such keys at all, and neither the key nor its user is suspended. */
const findUsableKey = (
  lock: Lock,
  mode: number,
  whose: number | undefined,
  isMeant: (key: LockKey) => boolean,
) =>
  lock.keys.find(
    (one) =>
      (lock.unlockModes & mode) !== 0 &&
      isMeant(one) &&
      (whose ?? one.userId) === one.userId &&
      !isSuspended(one) &&
      !isSuspended(lock.findUser(one.userId)),
  );

const tellOpening = ({ world, model }: Lock, what: string) =>
  world.events.add({ kind: 'world', title: `The ${model} lock ${what}` });

/** Somebody presses the key that ends it, while the phone still manages the lock. */
export function endManagement(lock: Lock) {
  lock.isVerified = false;
  lock.say(ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI);
  lock.closeConnection();
}
