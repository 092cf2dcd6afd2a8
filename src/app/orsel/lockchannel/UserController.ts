import type { Receiver } from '@orsel/foundation/results/Receiver';
import { BleMessageController } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { u16Bytes, uidBytes, withBit } from './protocol/fields';
import { keyEditBytes, type LockKeyRecord, markBits } from './records/LockKeyRecord';
import {
  type LockUserRecord,
  type NewLockUser,
  newUserBytes,
  userEditBytes,
} from './records/LockUserRecord';

const SUSPENDED = 2;
const NOT_UPLOADED = 3;

/**
 * Users, their keys, and the log of the lock that is being managed. No record is changed here: that
 * is for the screen, once the lock has agreed.
 */
export class UserController extends CommandSender {
  getLockManageUserCount(): number {
    return BleMessageController.getInstance().lockUsers?.length ?? 0;
  }

  sendUserListFromLock(to: Receiver) {
    return this.send(to, ble.BLE_P_CMD_USER_LIST_REQ);
  }

  sendCreateLockUser(to: Receiver, user: NewLockUser) {
    return this.send(to, ble.BLE_P_CMD_USER_CREATE_REQ, newUserBytes(user));
  }

  /** Whether the lock tells the cloud what this user does. */
  sendChangeUserUploadUnlockRecordFromLock(to: Receiver, on: boolean, user: LockUserRecord) {
    const authFlag = withBit(user.authFlag, NOT_UPLOADED, !on);
    return this.send(to, ble.BLE_P_CMD_USER_EDIT_REQ, userEditBytes(user, { authFlag }));
  }

  sendEnableOrDisableLockUserFromLock(to: Receiver, enable: boolean, user: LockUserRecord) {
    const authFlag = withBit(user.authFlag, SUSPENDED, !enable);
    return this.send(to, ble.BLE_P_CMD_USER_EDIT_REQ, userEditBytes(user, { authFlag }));
  }

  sendChangeUserNameFromLock(to: Receiver, user: LockUserRecord, name: string) {
    return this.send(to, ble.BLE_P_CMD_USER_EDIT_REQ, userEditBytes(user, { name }));
  }

  sendDeleteUserFromLock(to: Receiver, lockUserId: number) {
    return this.send(to, ble.BLE_P_CMD_USER_DELETE_REQ, [lockUserId]);
  }

  sendDeletePasswordFromLock(to: Receiver, lockUserId: number) {
    return this.send(to, ble.BLE_P_CMD_USER_DEL_PASSWORD_REQ, [lockUserId]);
  }

  // Keys

  /** `classes`: the `listClass` of the wanted `keyKinds`. */
  sendGetKeysListFromLock(to: Receiver, lockUserId: number, classes: readonly number[]) {
    return this.send(to, ble.BLE_P_CMD_KEY_LIST_REQ, [...classes, lockUserId]);
  }

  sendChangeKeyNameFromLock(to: Receiver, key: LockKeyRecord, name: string) {
    return this.send(to, ble.BLE_P_CMD_KEY_EDIT_REQ, keyEditBytes(key, { displayName: name }));
  }

  sendKeyChangeUserFromLock(to: Receiver, key: LockKeyRecord, { lockUserId }: LockUserRecord) {
    return this.send(to, ble.BLE_P_CMD_KEY_EDIT_REQ, keyEditBytes(key, { lockUserId }));
  }

  sendEnableOrDisableKeyFromLock(to: Receiver, key: LockKeyRecord, enable: boolean) {
    const { admin, timered, loss } = key;
    const keyAuthFlag = markBits({ admin, timered, forbidden: !enable, loss });
    return this.send(to, ble.BLE_P_CMD_KEY_EDIT_REQ, keyEditBytes(key, { keyAuthFlag }));
  }

  sendDeleteKeyFromLock(to: Receiver, key: Pick<LockKeyRecord, 'keyId'>) {
    return this.send(to, ble.BLE_P_CMD_KEY_DELETE_REQ, uidBytes(key.keyId));
  }

  // The log

  sendUnlockLogCountFromLock(to: Receiver) {
    return this.send(to, ble.BLE_CMD_LOG_GET_EVENT_COUNT_REQ);
  }

  /** Entry 0 is the newest. */
  sendUnlockLogFromLock(to: Receiver, start: number, count: number) {
    const payload = [...u16Bytes(start), ...u16Bytes(count)];
    return this.send(to, ble.BLE_CMD_LOG_READ_EVENTS_REQ, payload);
  }

  sendClearUnlockLogFromLock(to: Receiver) {
    return this.send(to, ble.BLE_CMD_LOG_CLEAR_EVENTS_REQ);
  }
}
