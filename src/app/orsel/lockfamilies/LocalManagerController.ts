import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { queued } from '@orsel/foundation/results/queued';
import type { OneTime } from '@platform/native/OTPGeneratorModule';
import type { LockIds } from './lockIds';
import { clearTempPwdHistory, getTempPwdHistory, type TempPwdRow } from './temppwd/history';
import { isSimplePassword } from './texts/isSimplePassword';
import { getLMDisplayUnlockItem } from './texts/lockLog';
import { getTolvinDisplayUnlockType } from './texts/unlockRecords';
import * as bindReports from './tolvin/bindReports';
import { filterRemoveLock, removeLocalLock, resumeLocalLock } from './tolvin/hiddenLocks';
import * as singleLock from './tolvin/locks';
import * as managedLockChecks from './tolvin/managedLockChecks';
import { fetchDetail, getStoredDetail } from './tolvin/olderLockDetail';
import { fetchLocks, getStoredLocks, type HomeLock } from './tolvin/olderLockList';
import * as remoteUnlock from './tolvin/remoteUnlock';
import * as suspensions from './tolvin/suspensions';
import * as tempPwd from './tolvin/tempPwd';
import { getTolvinUnlockRecord } from './tolvin/unlockRecords';
import * as users from './tolvin/users';

const { DEFAULT } = locks.USE_LOCAL_KEY_TYPE;
const {
  EVENT_TYPE_ON_REFRESH_HOME_PAGE: DEVICES,
  EVENT_TYPE_ON_DELETE_DEVICE: DEVICE_DELETED,
  EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST: LOCK_USERS,
} = EventType;

/**
 * Operations on Tolvin locks. `keyType`: where the phone stores its key for the lock, one of
 * USE_LOCAL_KEY_TYPE.
 */
export class LocalManagerController extends BaseController {
  // Adding and removing locks

  /**
   * Reports to the cloud that a lock has added this phone's key. Without a network, the report is sent later.
   */
  submitBondLockInfo(lockSn: string) {
    return this.run(DomainType.LOCAL_MANAGER_BOND_LOCK_INFO, () =>
      bindReports.submitBondLockInfo(lockSn),
    );
  }

  /** Stores the report, because a phone on the lock's hotspot can't reach the cloud. */
  saveBondLockInfoApiCache(lockSn: string) {
    return this.run(DomainType.LOCAL_MANAGER_BOND_LOCK_INFO, () =>
      bindReports.saveBondLockInfoApiCache(lockSn),
    );
  }

  /** Deletes a stored report. */
  removeBondLockInfoApiCache(lockSn: string) {
    return this.run(DomainType.LOCAL_MANAGER_REMOVE_BOND_LOCK_INFO_API_CACHE, () =>
      bindReports.removeBondLockInfoApiCache(lockSn),
    );
  }

  /** `url`: content of the QR code on a J2 lock. Resolves to the phone number that the SMS was sent to. */
  sendBindJ2SMS(url: string) {
    return this.run(
      DomainType.LOCAL_MANAGER_SEND_BIND_J2_SMS,
      async () => (await OrselAPI.SEND_BIND_J2_SMS(url)).phone,
    );
  }

  // Locks that have deleted this phone's key are hidden in the lists.
  /** Removes the hidden locks from a list. */
  readonly filterRemoveLock = filterRemoveLock;
  /** Hides a lock. */
  readonly removeLocalLock = removeLocalLock;
  /** Shows a hidden lock again. */
  readonly resumeLocalLock = resumeLocalLock;

  @queued()
  deleteLock(card: LockIds) {
    return this.runAndEmit(DomainType.DELETE_LOCK, DEVICE_DELETED, () =>
      singleLock.deleteLock(card),
    );
  }

  // Data for the older home screen

  getCachedLockList() {
    return this.run(DomainType.LOCAL_GET_LOCK_LIST, getStoredLocks);
  }

  getLockList() {
    return this.run(DomainType.LOCAL_GET_LOCK_LIST, fetchLocks);
  }

  getCachedLockHomeDetail(lock: HomeLock) {
    return this.run(DomainType.LOCAL_GET_LOCK_HOME_DETAIL, () => getStoredDetail(lock));
  }

  getLockHomeDetail(lock: HomeLock) {
    return this.run(DomainType.LOCAL_GET_LOCK_HOME_DETAIL, () => fetchDetail(lock));
  }

  // Operations on one lock

  @queued()
  setLockDisplayName(card: LockIds, name: string) {
    return this.runAndEmit(DomainType.SET_LOCK_DISPLAY_NAME, DEVICES, () =>
      singleLock.setLockDisplayName(card, name),
    );
  }

  checkLockVersion(card: LockIds & { readonly architectureType?: string }) {
    return this.run(DomainType.CHECK_LOCK_VERSION, () => singleLock.checkLockVersion(card));
  }

  lockSupportBackupBattery(card: CardDeviceInfoModel) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_SUPPORT_BACKUP_BATTERY, () =>
      singleLock.lockSupportBackupBattery(card),
    );
  }

  lockSupportScreenFillLight(card: CardDeviceInfoModel) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_SUPPORT_SCREEN_FILL_LIGHT, () =>
      singleLock.lockSupportScreenFillLight(card),
    );
  }

  /** True if the managed lock is an F8 or F8C. */
  readonly isNormalF8Lock = managedLockChecks.isNormalF8Lock;
  /** True if there is new firmware for the managed lock, whatever its model. */
  readonly isNewVersionF8Lock = managedLockChecks.isNewVersionF8Lock;
  /** True if the lock accepts wearables as keys. */
  readonly getDeviceSupportWearKey = managedLockChecks.getDeviceSupportWearKey;

  // Lock users

  getUserList(lock: users.UserListLock, keyType: number = DEFAULT) {
    return this.run(DomainType.USERS_GET_USER_LIST, () => users.getUserRows(lock, keyType));
  }

  getUserDetail(card: LockIds, user: { readonly userName: string }) {
    return this.run(DomainType.USERS_GET_USER_DETAIL, () => users.getUserDetail(card, user));
  }

  @queued()
  setLockUserDisplayName(card: LockIds, lockUserName: string, displayName: string) {
    return this.runAndEmit(DomainType.SET_LOCK_USER_DISPLAY_NAME, LOCK_USERS, () =>
      users.setLockUserDisplayName(card, lockUserName, displayName),
    );
  }

  readonly isSimplePassword = isSimplePassword;

  // Suspending users and keys. A command can be undone until the lock fetches it.

  @queued('suspension')
  enableKey(...args: suspensions.SuspensionArgs) {
    return this.runAndEmit(DomainType.ENABLE_KEY, LOCK_USERS, () =>
      suspensions.enableOrDisableKey('ENABLE_KEY', args),
    );
  }

  @queued('suspension')
  disableKey(...args: suspensions.SuspensionArgs) {
    return this.runAndEmit(DomainType.DISABLE_KEY, LOCK_USERS, () =>
      suspensions.enableOrDisableKey('DISABLE_KEY', args),
    );
  }

  /** Cancels a pending `enableKey` or `disableKey`. */
  @queued('suspension')
  undoRemoteKeyHandle(card: LockIds, keySn: string) {
    return this.runAndEmit(DomainType.UNDO_REMOTE_KEY_HANDLE, LOCK_USERS, () =>
      suspensions.undoRemoteKeyHandle(card, keySn),
    );
  }

  @queued('suspension')
  enableLockUser(...args: suspensions.SuspensionArgs) {
    return this.runAndEmit(DomainType.ENABLE_LOCK_USER, LOCK_USERS, () =>
      suspensions.enableOrDisableLockUser('ENABLE_LOCK_USER', args),
    );
  }

  @queued('suspension')
  disableLockUser(...args: suspensions.SuspensionArgs) {
    return this.runAndEmit(DomainType.DISABLE_LOCK_USER, LOCK_USERS, () =>
      suspensions.enableOrDisableLockUser('DISABLE_LOCK_USER', args),
    );
  }

  /** Cancels a pending `enableLockUser` or `disableLockUser`. */
  @queued('suspension')
  undoRemoteLockUserHandle(card: LockIds, userName: string) {
    return this.runAndEmit(DomainType.UNDO_REMOTE_LOCK_USER_HANDLE, LOCK_USERS, () =>
      suspensions.undoRemoteLockUserHandle(card, userName),
    );
  }

  // Unlock records

  /** Pages start at 1. */
  getUnlockRecord(
    card: LockIds,
    page: number,
    pageSize: number,
    keyType: number = DEFAULT,
    signal?: AbortSignal,
  ) {
    return this.run(DomainType.GET_UNLOCK_RECORD, () =>
      getTolvinUnlockRecord(card, page, pageSize, keyType, signal),
    );
  }

  /** Returns the text for an unlock record. */
  readonly getDisplayUnlockType = getTolvinDisplayUnlockType;
  /** Returns the text and icon for an entry of the lock's own log. */
  readonly getLMDisplayUnlockItem = getLMDisplayUnlockItem;

  // Remote unlocking

  /** Resolves to the request of a visitor at this lock, or to null. */
  getRemoteUnlockTask(lock: remoteUnlock.RemoteUnlockTarget) {
    return this.run(DomainType.LOCAL_MANAGER_GET_REMOTE_UNLOCK_TASK, () =>
      remoteUnlock.getRemoteUnlockTask(lock),
    );
  }

  checkRemoteTaskResult(task: RemoteUnlockTask | null) {
    return this.run(DomainType.LOCAL_MANAGER_CHECK_REMOTE_UNLOCK_RESULT, () =>
      remoteUnlock.checkRemoteTaskResult(task),
    );
  }

  /**
   * Answers the request of a visitor. A password of six digits asks the lock to open the door; anything else
   * refuses the visitor. `beforeSending` can throw to prevent the answer.
   */
  optNormalRemoteUnlockTask(
    task: RemoteUnlockTask | null,
    password = '',
    keyType: number = DEFAULT,
    entry?: remoteUnlock.RemoteUnlockEntry,
    beforeSending?: () => void,
  ) {
    return this.run(DomainType.LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK, () =>
      remoteUnlock.answerTolvinRemoteUnlock(task, password, keyType, entry, beforeSending),
    );
  }

  // Temporary passwords

  /**
   * `lockPwd`: the lock's management password. `start`: "yyyy-MM-dd hh:mm". `index`: position of the validity
   * period in `pickerData`.
   */
  @queued()
  generateOTPPwd(lockSn: string, lockPwd: string, start: string, index: number, oneTime: OneTime) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, () =>
      tempPwd.generateTolvinOTPPwd(lockSn, lockPwd, { start, index, oneTime }),
    );
  }

  /** Only for `BleUnlockPage`, a test screen. */
  generateOTPPwdOld(secret: string, algorithm: string, digits: number) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, () =>
      tempPwd.generateOTPPwdOld(secret, algorithm, digits),
    );
  }

  getTempPwdHistory(lockSn: string) {
    return this.run(DomainType.LOCAL_MANAGER_GET_OTP_PWD, () => getTempPwdHistory(lockSn));
  }

  clearTempPwdHistory(lockSn: string) {
    return this.run(DomainType.LOCAL_MANAGER_CLEAR_OTP_PWD, () => clearTempPwdHistory(lockSn));
  }

  /** Deletes passwords that are more than 30 days old from the history. */
  deleteTempPwd30DaysAgo() {
    const type = DomainType.LOCAL_MANAGER_DELETE_30_AGO_OTP_PWD;
    return this.run(type, tempPwd.deleteTempPwd30DaysAgo);
  }

  /**
   * Resolves to the full password of a history row. If `lockPwd` is wrong, the result is a wrong password,
   * not an error.
   */
  openCompletePassword(row: TempPwdRow, lockPwd: string, lock: tempPwd.TempPwdLock) {
    return this.run(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, () =>
      tempPwd.openCompletePassword(row, lockPwd, lock),
    );
  }
}

export const tolvinLocks = () => LocalManagerController.getInstance();
