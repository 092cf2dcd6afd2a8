import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { openToFinger } from '../general/atDoor';
import { ifGeneral } from '../general/generalLocks';
import type { Lock } from './Lock';
import { openDoor } from './openDoor';
import { idBeginnings, isSuspended, key, unlockModes } from './people';
import { storeKey } from './storeKey';

/** The phone becomes a key of the lock's own user. Gives the result code. */
export function bindPhone(lock: Lock): number {
  const { phoneKey, tricks } = lock;
  const { bond = phoneKey ? 0 : 1 } = tricks;
  if (bond === 0 && !lock.keys.some(({ id }) => id === phoneKey)) {
    storeKey(lock, { ...key('androidPhone', '手机', 0), id: phoneKey });
  }
  return bond;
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
  if (isSuspended(lock.user(phone.user))) {
    return BleErrorCode.BLE_CURRENT_USER_IS_FORBIDDEN;
  }
  openDoor(lock, 'PHONE_UNLOCK_EVENT', phone.user, phone);
  lock.world.events.add({ kind: 'world', title: `The ${lock.model} lock opens to the phone` });
  return 0;
}

export function unlockWithFinger(lock: Lock) {
  const takesFingers = (lock.unlockModes & unlockModes.finger) !== 0;
  const finger = lock.keys.find(
    (one) =>
      takesFingers &&
      one.id.startsWith(idBeginnings.finger) &&
      !isSuspended(one) &&
      !isSuspended(lock.user(one.user)),
  );
  const user = finger && lock.user(finger.user);
  const home = ifGeneral(lock);
  if (finger) {
    openDoor(lock, 'FINGER_UNLOCK_EVENT', finger.user, finger);
  }
  if (home && user) {
    openToFinger(home, user);
  } else {
    const title = finger ? 'opens' : 'takes no finger and stays closed';
    lock.world.events.add({ kind: 'world', title: `The ${lock.model} lock ${title}` });
  }
}

/** Somebody presses the key that ends it, while the phone still manages the lock. */
export function endManagement(lock: Lock) {
  lock.say(ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI);
  lock.hangUp();
}
