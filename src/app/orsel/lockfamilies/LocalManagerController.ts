import type { RemoteUnlockTask } from '@orsel/cloud/api/answers/locks';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { Log_W } from '@orsel/foundation/log/Log';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { OneTime } from '@platform/native/OTPGeneratorModule';
import { AppWideController } from './AppWideController';
import * as bindReports from './localmanager/bindReports';
import { filterRemoveLock, removeLocalLock, resumeLocalLock } from './localmanager/hiddenLocks';
import * as oneLock from './localmanager/locks';
import * as managedLock from './localmanager/managedLock';
import { cloudDetail, storedDetail } from './localmanager/olderLockDetail';
import { cloudLocks, type HomeLock, storedLocks } from './localmanager/olderLockList';
import * as remoteUnlock from './localmanager/remoteUnlock';
import * as suspensions from './localmanager/suspensions';
import * as tempPwd from './localmanager/tempPwd';
import { getUnlockRecord } from './localmanager/unlockRecords';
import * as users from './localmanager/users';
import type { LockIds } from './lockIds';
import { clearTempPwdHistory, getTempPwdHistory, type TempPwdRow } from './temppwd/history';
import { isSimplePassword } from './texts/isSimplePassword';
import { getLMDisplayUnlockItem } from './texts/lockLog';
import { getDisplayUnlockType } from './texts/unlockRecords';

const { DEFAULT } = locks.USE_LOCAL_KEY_TYPE;

/**
 * Locks of the Tolvin family, beside what the app does for all devices. Each operation is one line
 * here; the work is done by the functions of the topic files in localManager.
 */
export class LocalManagerController extends AppWideController {
  // Locks that come and go

  /** A lock has taken this phone's key: the cloud hears of it, if need be later. */
  submitBondLockInfo(to: Receiver, lockSn: string) {
    return this.report(DomainType.LOCAL_MANAGER_BOND_LOCK_INFO, to, () =>
      bindReports.submitBondLockInfo(lockSn),
    );
  }

  saveBondLockInfoApiCache(to: Receiver, lockSn: string) {
    return this.report(DomainType.LOCAL_MANAGER_BOND_LOCK_INFO, to, () =>
      bindReports.saveBondLockInfoApiCache(lockSn),
    );
  }

  removeBondLockInfoApiCache(to: Receiver, lockSn: string) {
    return this.report(DomainType.LOCAL_MANAGER_REMOVE_BOND_LOCK_INFO_API_CACHE, to, () =>
      bindReports.removeBondLockInfoApiCache(lockSn),
    );
  }

  /** `url` is the text of the code on a J2 lock. Reports the number to which the SMS went. */
  sendBindJ2SMS(to: Receiver, url: string) {
    return this.report(
      DomainType.LOCAL_MANAGER_SEND_BIND_J2_SMS,
      to,
      async () => (await OrselAPI.SEND_BIND_J2_SMS(url)).phone,
    );
  }

  readonly filterRemoveLock = filterRemoveLock;
  readonly removeLocalLock = removeLocalLock;
  readonly resumeLocalLock = resumeLocalLock;

  /** Reports the lock's serial. */
  deleteLock(to: Receiver, card: LockIds) {
    return this.report(DomainType.DELETE_LOCK, to, () => oneLock.deleteLock(card));
  }

  // The older home screen. Both report what the phone has kept first, where there is any.

  async getLockList(to: Receiver, isFirst: boolean) {
    const type = DomainType.LOCAL_GET_LOCK_LIST;
    if (isFirst) {
      await this.reportKept(type, to, storedLocks);
    }
    return this.report(type, to, cloudLocks);
  }

  async getLockHomeDetail(to: Receiver, lock: HomeLock) {
    const type = DomainType.LOCAL_GET_LOCK_HOME_DETAIL;
    await this.reportKept(type, to, () => storedDetail(lock));
    return this.report(type, to, () => cloudDetail(lock));
  }

  private async reportKept(type: number, to: Receiver, read: () => Promise<unknown>) {
    const kept = await read().catch((failure) => Log_W('What was kept is lost', failure));
    if (kept) {
      this.finish(type, kept, to);
    }
  }

  // One lock

  setLockDisplayName(to: Receiver, card: LockIds, name: string) {
    return this.report(DomainType.SET_LOCK_DISPLAY_NAME, to, () =>
      oneLock.setLockDisplayName(card, name),
    );
  }

  checkLockVersion(to: Receiver, card: LockIds & { readonly architectureType?: string }) {
    return this.report(DomainType.CHECK_LOCK_VERSION, to, () => oneLock.checkLockVersion(card));
  }

  lockSupportBackupBattery(to: Receiver, card: CardDeviceInfoModel) {
    return this.report(DomainType.LOCAL_MANAGER_LOCK_SUPPORT_BACKUP_BATTERY, to, () =>
      oneLock.lockSupportBackupBattery(card),
    );
  }

  lockSupportScreenFillLight(to: Receiver, card: CardDeviceInfoModel) {
    return this.report(DomainType.LOCAL_MANAGER_LOCK_SUPPORT_SCREEN_FILL_LIGHT, to, () =>
      oneLock.lockSupportScreenFillLight(card),
    );
  }

  readonly isNormalF8Lock = managedLock.isNormalF8Lock;
  readonly isNewVersionF8Lock = managedLock.isNewVersionF8Lock;
  readonly getDeviceSupportWearKey = managedLock.getDeviceSupportWearKey;

  // Lock users

  /** Whoever listens for EVENT_TYPE_ON_RECEIVE_USER_LIST gets the list too. */
  getUserList(to: Receiver, lock: users.LockOfUsers, keyType: number = DEFAULT) {
    return this.report(DomainType.USERS_GET_USER_LIST, to, () => users.getUserList(lock, keyType));
  }

  readonly getUserRows = users.getUserRows;
  readonly getUserListWithCallback = users.getUserListWithCallback;

  getUserDetail(to: Receiver, card: LockIds, user: { readonly userName: string }) {
    return this.report(DomainType.USERS_GET_USER_DETAIL, to, () => users.getUserDetail(card, user));
  }

  setLockUserDisplayName(to: Receiver, card: LockIds, userName: string, name: string) {
    return this.report(DomainType.SET_LOCK_USER_DISPLAY_NAME, to, () =>
      users.setLockUserDisplayName(card, userName, name),
    );
  }

  readonly isSimplePassword = isSimplePassword;

  // Users and their keys are switched off and on by an order, which the lock may fetch two hours later.
  // Until then it can be taken back.

  enableKey(to: Receiver, ...order: suspensions.Order) {
    return this.report(DomainType.ENABLE_KEY, to, () => suspensions.changeKey('ENABLE_KEY', order));
  }

  disableKey(to: Receiver, ...order: suspensions.Order) {
    return this.report(DomainType.DISABLE_KEY, to, () =>
      suspensions.changeKey('DISABLE_KEY', order),
    );
  }

  undoRemoteKeyHandle(to: Receiver, card: LockIds, keySn: string) {
    return this.report(DomainType.UNDO_REMOTE_KEY_HANDLE, to, () =>
      suspensions.undoRemoteKeyHandle(card, keySn),
    );
  }

  enableLockUser(to: Receiver, ...order: suspensions.Order) {
    return this.report(DomainType.ENABLE_LOCK_USER, to, () =>
      suspensions.changeLockUser('ENABLE_LOCK_USER', order),
    );
  }

  disableLockUser(to: Receiver, ...order: suspensions.Order) {
    return this.report(DomainType.DISABLE_LOCK_USER, to, () =>
      suspensions.changeLockUser('DISABLE_LOCK_USER', order),
    );
  }

  undoRemoteLockUserHandle(to: Receiver, card: LockIds, userName: string) {
    return this.report(DomainType.UNDO_REMOTE_LOCK_USER_HANDLE, to, () =>
      suspensions.undoRemoteLockUserHandle(card, userName),
    );
  }

  // Unlock records

  /** Pages count from 1. */
  getUnlockRecord(
    to: Receiver,
    card: LockIds,
    page: number,
    pageSize: number,
    keyType: number = DEFAULT,
  ) {
    return this.report(DomainType.GET_UNLOCK_RECORD, to, () =>
      getUnlockRecord(card, page, pageSize, keyType),
    );
  }

  readonly getDisplayUnlockType = getDisplayUnlockType;
  readonly getLMDisplayUnlockItem = getLMDisplayUnlockItem;

  // Remote unlocking

  /** Reports the `PendingUnlock` at this lock, or null. */
  getRemoteUnlockTask(to: Receiver, lock: remoteUnlock.AskedLock) {
    return this.report(DomainType.LOCAL_MANAGER_GET_REMOTE_UNLOCK_TASK, to, () =>
      remoteUnlock.getRemoteUnlockTask(lock),
    );
  }

  /** Reports a `RemoteUnlockOutcome`, or null. */
  checkRemoteTaskResult(to: Receiver, task: RemoteUnlockTask | null) {
    return this.report(DomainType.LOCAL_MANAGER_CHECK_REMOTE_UNLOCK_RESULT, to, () =>
      remoteUnlock.checkRemoteTaskResult(task),
    );
  }

  /**
   * A whole management password opens, anything else refuses; `entry` is that of "RemoteUnlock" in the
   * lock's features. Reports the cloud's answer, that to a refusal under a type of its own, or null for
   * a lock that goes by no protocol of this family.
   */
  optNormalRemoteUnlockTask(
    to: Receiver,
    task: RemoteUnlockTask | null,
    password = '',
    keyType: number = DEFAULT,
    entry?: remoteUnlock.RemoteUnlockEntry,
  ): Promise<void> {
    const opening = DomainType.LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK;
    const refusal = DomainType.LOCAL_MANAGER_OPT_CANCELREMOTE_UNLICK_TASK;
    return remoteUnlock.answerRemoteUnlock(task, password, keyType, entry).then(
      (answer) => this.finish(remoteUnlock.isOpening(password) ? opening : refusal, answer, to),
      (failure) => this.fail(opening, failure, to),
    );
  }

  // Temporary passwords. `start` is "yyyy-MM-dd hh:mm", `index` that of a period in `pickerData`.

  generateOTPPwd(
    to: Receiver,
    lockSn: string,
    lockPwd: string,
    start: string,
    index: number,
    oneTime: OneTime,
  ) {
    return this.report(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, to, () =>
      tempPwd.generateOTPPwd(lockSn, lockPwd, { start, index, oneTime }),
    );
  }

  /** For the test screen. */
  generateOTPPwdOld(to: Receiver, secret: string, algorithm: string, digits: number) {
    return this.report(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, to, () =>
      tempPwd.generateOTPPwdOld(secret, algorithm, digits),
    );
  }

  /** The newest first, masked. */
  getTempPwdHistory(to: Receiver, lockSn: string) {
    return this.report(DomainType.LOCAL_MANAGER_GET_OTP_PWD, to, () => getTempPwdHistory(lockSn));
  }

  clearTempPwdHistory(to: Receiver, lockSn: string) {
    return this.report(DomainType.LOCAL_MANAGER_CLEAR_OTP_PWD, to, () =>
      clearTempPwdHistory(lockSn),
    );
  }

  deleteTempPwd30DaysAgo(to: Receiver) {
    const type = DomainType.LOCAL_MANAGER_DELETE_30_AGO_OTP_PWD;
    return this.report(type, to, tempPwd.deleteTempPwd30DaysAgo);
  }

  /** The whole password of a row. With the wrong lock password it is another one, not a failure. */
  openCompletePassword(
    to: Receiver,
    row: TempPwdRow,
    lockPwd: string,
    lock: tempPwd.LockOfPassword,
  ) {
    return this.report(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, to, () =>
      tempPwd.openCompletePassword(row, lockPwd, lock),
    );
  }
}
