/*
 * Turns requests about users, keys and the log into a command code with a byte payload and hands
 * both to the inherited `send`. Edits combine the caller's record with the changed field, so an
 * outdated record can carry old values back to the lock. Deleting a user or key first leaves an
 * entry in `managedLock().deletions`, filed under the code of the expected answer. Only the user
 * count comes from memory, without a command.
 */
import { managedLock } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { u16Bytes, uidBytes, withBit } from './protocol/fields';
import { keyEditBytes, type LockKeyRecord, packKeyFlags } from './records/LockKeyRecord';
import {
  type LockUserRecord,
  type NewLockUser,
  newUserBytes,
  userEditBytes,
} from './records/LockUserRecord';

const SUSPENDED_BIT = 2;
const UPLOAD_DISABLED_BIT = 3;

/** Users, keys and log of the managed lock. */
export class UserController extends CommandSender {
  /**
   * Gives 0 for an empty list and also while no list is present, so 0 doesn't prove that the lock
   * has no users.
   */
  getLockManageUserCount(): number {
    return managedLock().lockUsers?.length ?? 0;
  }

  /** Requests the list of users. */
  sendUserListFromLock() {
    return this.send(ble.BLE_P_CMD_USER_LIST_REQ);
  }

  sendCreateLockUser(user: NewLockUser) {
    return this.send(ble.BLE_P_CMD_USER_CREATE_REQ, newUserBytes(user));
  }

  /** Sets whether the lock uploads this user's log entries. */
  sendChangeUserUploadUnlockRecordFromLock(on: boolean, user: LockUserRecord) {
    const authFlag = withBit(user.authFlag, UPLOAD_DISABLED_BIT, !on);
    return this.send(ble.BLE_P_CMD_USER_EDIT_REQ, userEditBytes(user, { authFlag }));
  }

  sendEnableOrDisableLockUserFromLock(enable: boolean, user: LockUserRecord) {
    const authFlag = withBit(user.authFlag, SUSPENDED_BIT, !enable);
    return this.send(ble.BLE_P_CMD_USER_EDIT_REQ, userEditBytes(user, { authFlag }));
  }

  sendChangeUserNameFromLock(user: LockUserRecord, name: string) {
    return this.send(ble.BLE_P_CMD_USER_EDIT_REQ, userEditBytes(user, { name }));
  }

  sendDeleteUserFromLock(lockUserId: number) {
    // Set before sending, so that the entry exists when the answer arrives. It needs no key ID:
    // `hasDeletedPhoneKey` judges this answer by `admCurPhoneDel`.
    managedLock().deletions.set(ble.BLE_P_CMD_USER_DELETE_RET, {});
    return this.send(ble.BLE_P_CMD_USER_DELETE_REQ, [lockUserId]);
  }

  sendDeletePasswordFromLock(lockUserId: number) {
    return this.send(ble.BLE_P_CMD_USER_DEL_PASSWORD_REQ, [lockUserId]);
  }

  // Keys

  /** `classes`: values of `listClass` in `keyKinds`. */
  sendGetKeysListFromLock(lockUserId: number, classes: readonly number[]) {
    // The user ID follows the classes: classes 2 and 4 of user 3 become [2, 4, 3].
    return this.send(ble.BLE_P_CMD_KEY_LIST_REQ, [...classes, lockUserId]);
  }

  sendChangeKeyNameFromLock(key: LockKeyRecord, name: string) {
    return this.send(ble.BLE_P_CMD_KEY_EDIT_REQ, keyEditBytes(key, { displayName: name }));
  }

  /** Transfers a key to another user. */
  sendKeyChangeUserFromLock(key: LockKeyRecord, { lockUserId }: LockUserRecord) {
    return this.send(ble.BLE_P_CMD_KEY_EDIT_REQ, keyEditBytes(key, { lockUserId }));
  }

  sendEnableOrDisableKeyFromLock(key: LockKeyRecord, enable: boolean) {
    const { admin, timered, loss } = key;
    // The byte is packed anew from all four flags, so the three unchanged ones must be passed
    // along.
    const keyAuthFlag = packKeyFlags({ admin, timered, forbidden: !enable, loss });
    return this.send(ble.BLE_P_CMD_KEY_EDIT_REQ, keyEditBytes(key, { keyAuthFlag }));
  }

  sendDeleteKeyFromLock({ keyId }: Pick<LockKeyRecord, 'keyId'>) {
    // `hasDeletedPhoneKey` compares a deletion's `keyId` with the phone's certificate ID in upper
    // case, so lower-case digits would never match.
    managedLock().deletions.set(ble.BLE_P_CMD_KEY_DELETE_RET, { keyId });
    return this.send(ble.BLE_P_CMD_KEY_DELETE_REQ, uidBytes(keyId));
  }

  // Log

  /** Requests the number of log entries. */
  sendUnlockLogCountFromLock() {
    return this.send(ble.BLE_CMD_LOG_GET_EVENT_COUNT_REQ);
  }

  /** Requests log entries. Entry 0 is the newest. */
  sendUnlockLogFromLock(start: number, count: number) {
    const payload = [...u16Bytes(start), ...u16Bytes(count)];
    return this.send(ble.BLE_CMD_LOG_READ_EVENTS_REQ, payload);
  }

  sendClearUnlockLogFromLock() {
    return this.send(ble.BLE_CMD_LOG_CLEAR_EVENTS_REQ);
  }
}

export const managedUsers = () => UserController.getInstance();
