import type { GeneralLockStatus } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserRow, RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { queued } from '@orsel/foundation/results/queued';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { isSimplePassword } from '@orsel/lockfamilies/texts/isSimplePassword';
import type { ListedUser, UserListLock } from '@orsel/lockfamilies/tolvin/users';
import { type BindingCode, getBindStatus, readPasswordReset, sendBindInfo } from './binding';
import * as lockStatus from './lockStatus';
import * as lockUsers from './lockUsers';
import * as remoteOperations from './remoteOperations';
import { getRemoteSetParams, getRemoteSetting } from './remoteSettings';
import { ExpectedFailure } from './shared/expectedFailures';
import { requireKeepAlive } from './shared/keepAlive';

type Card = CardDeviceInfoModel;

const {
  EVENT_TYPE_ON_DELETE_DEVICE: DEVICE_DELETED,
  EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST: LOCK_USERS,
} = EventType;

/** Binding, users, settings and status of General locks. */
export abstract class GeneralLockAdminController extends BaseController {
  protected override toFailure(type: number, fault: unknown): BaseException {
    if (!(fault instanceof ExpectedFailure)) {
      return super.toFailure(type, fault);
    }
    // For an expected failure, `requestType` is the reason instead of the operation.
    const failure = super.toFailure(fault.type, undefined);
    failure.setData(fault.data);
    return failure;
  }

  // Same as for Tolvin locks

  getUserList(lock: UserListLock, keyType?: number) {
    return tolvinLocks().getUserList(lock, keyType);
  }

  getUserDetail(card: LockIds, user: Pick<LockUserRow, 'userName'>) {
    return tolvinLocks().getUserDetail(card, user);
  }

  setLockDisplayName(card: LockIds, name: string) {
    return tolvinLocks().setLockDisplayName(card, name);
  }

  setLockUserDisplayName(card: LockIds, userName: string, name: string) {
    return tolvinLocks().setLockUserDisplayName(card, userName, name);
  }

  /** Resolves to the request of a visitor at this lock, or to null. */
  getRemoteUnlockTask(lock: Pick<Card, 'lockSn' | 'deviceId'>) {
    return tolvinLocks().getRemoteUnlockTask(lock);
  }

  /** Resolves to the state of a visitor's request. */
  checkRemoteTaskResult(task: RemoteUnlockTask | null) {
    return tolvinLocks().checkRemoteTaskResult(task);
  }

  getTempPwdHistory(lockSn: string) {
    return tolvinLocks().getTempPwdHistory(lockSn);
  }

  clearTempPwdHistory(lockSn: string) {
    return tolvinLocks().clearTempPwdHistory(lockSn);
  }

  readonly isSimplePassword = isSimplePassword;

  // Binding and the administrator's password

  /** Sends the user's data to the lock, to bind it. Doesn't send an SMS. */
  sendBindGeneralLockSMS(code: BindingCode) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_SEND_BIND_INFO, () => sendBindInfo(code));
  }

  /** `status` is 1 once the lock is bound. */
  getBindGeneralLockStatus(deviceId: string) {
    return this.run(DomainType.GENERAL_LOCK_GET_BIND_STATUS, () => getBindStatus(deviceId));
  }

  /** `payload`: custom data from the lock's QR code. */
  getResetAdminPwdData(payload: string) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD, () =>
      readPasswordReset(payload),
    );
  }

  // Lock users

  readonly getUnlockPeriod = lockUsers.getUnlockPeriod;

  /** Resolves to the changes of lock users that the lock hasn't applied yet. */
  getUserRemoteSettingState(query: lockUsers.PendingChangeQuery) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_SETTING_STATE, () =>
      lockUsers.fetchPendingUserChanges(query),
    );
  }

  /** Resolves to all lock users, and to those to whom a phone can be added. */
  getShareUserList(card: Card) {
    return this.run(DomainType.USERS_GET_USER_LIST, () => lockUsers.getShareUsers(card));
  }

  /** Fails if the signed-in user has no password on the lock, or if the password is being changed. */
  getPasswordState(card: Card) {
    return this.run(DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL, () =>
      lockUsers.getPasswordState(card),
    );
  }

  /**
   * Resolves to whether the app should ask the user to set a password. Undefined if the lock can't accept a
   * password now.
   */
  getUserNeedSetPwd(card: Card, user: ListedUser) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_USER_NEED_SET_PWD, () =>
      lockUsers.shouldPromptForPassword(card, user),
    );
  }

  // Commands to the lock. They succeed as soon as the cloud has accepted them. `password`: the signed-in
  // user's password on the lock.

  /**
   * `toLocalUid`: ID of the lock user to whom the phone number is added. Without it, the lock adds a new user
   * with this nickname.
   */
  @queued()
  remoteAddGeneralLockUserPhoneNumber(
    phoneNumber: string,
    countryCode: string,
    card: Card,
    nickname: string,
    password = '',
    toLocalUid: number | string = '',
  ) {
    const phone = { phoneNumber, countryCode, nickname, password, toLocalUid };
    return this.runAndEmit(
      DomainType.GENERAL_LOCK_LOCAL_REMOTE_ADD_USER_PHONE_NUMBER,
      LOCK_USERS,
      () => remoteOperations.addPhoneNumber(card, phone),
    );
  }

  @queued()
  remoteDeleteGeneralLockUserPhoneNumber(
    card: Card,
    user: Pick<LockUserRow, 'userId'>,
    password = '',
  ) {
    return this.runAndEmit(
      DomainType.GENERAL_LOCK_LOCAL_REMOTE_DELETE_USER_PHONE_NUMBER,
      LOCK_USERS,
      () => remoteOperations.deletePhoneNumber(card, user, password),
    );
  }

  /** `kind`: one of the three password changes in `GENERAL_LOCK_USER_REMOTE_SETTING_TYPE`. */
  @queued()
  remoteOperateGeneralLockUserPassword(card: Card, kind: number, next = '', current = '') {
    return this.runAndEmit(
      DomainType.GENERAL_LOCK_LOCAL_REMOTE_OPERATE_USER_PASSWORD,
      LOCK_USERS,
      () => remoteOperations.changePassword(card, kind, { current, next }),
    );
  }

  @queued('suspension')
  disableLockUser(password: string, card: Card, userName: string) {
    return this.runAndEmit(DomainType.DISABLE_LOCK_USER, LOCK_USERS, () =>
      remoteOperations.disableLockUser(card, password, userName),
    );
  }

  @queued('suspension')
  enableLockUser(password: string, card: Card, userName: string) {
    return this.runAndEmit(DomainType.ENABLE_LOCK_USER, LOCK_USERS, () =>
      remoteOperations.enableLockUser(card, password, userName),
    );
  }

  @queued('suspension')
  disableKey(password: string, card: Card, keySn: string) {
    return this.runAndEmit(DomainType.DISABLE_KEY, LOCK_USERS, () =>
      remoteOperations.disableKey(card, password, keySn),
    );
  }

  @queued('suspension')
  enableKey(password: string, card: Card, keySn: string) {
    return this.runAndEmit(DomainType.ENABLE_KEY, LOCK_USERS, () =>
      remoteOperations.enableKey(card, password, keySn),
    );
  }

  /** Changes the name on the lock itself. */
  @queued()
  editLockLocalUserName(card: Card, uid: number | string, name: string) {
    return this.runAndEmit(
      DomainType.GENERAL_LOCK_LOCAL_UPDATE_LOCK_LOCAL_USER_NAME,
      LOCK_USERS,
      () => remoteOperations.renameLockUser(card, uid, name),
    );
  }

  /** Removes the lock from the account. Resolves to the lock's serial number. */
  @queued()
  deleteLock(card: Card) {
    return this.runAndEmit(DomainType.DELETE_LOCK, DEVICE_DELETED, () =>
      remoteOperations.removeGeneralLock(card),
    );
  }

  // Settings and status

  /** Fails unless keep-alive is on and the lock is online. */
  checkKeepAlive(card: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_CHECK_KEEPALIVE, () => requireKeepAlive(card));
  }

  readonly getDeviceConfigInfo = lockStatus.getDeviceConfigInfo;

  /** Changes one of the settings that `getRemoteSetParams` returns. */
  @queued()
  remoteSetLockParams(card: Card, params: remoteOperations.LockSetting) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_REMOTE_SET_PARAMS, () =>
      remoteOperations.setLockParams(card, params),
    );
  }

  /** Resolves to the current and the requested value of each setting. */
  getRemoteSetParams(card: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_SET_PARAMS, () =>
      getRemoteSetParams(card),
    );
  }

  /** Resolves to the current value of one setting. */
  getRemoteParamsSetByOptType(card: Card, optType: number) {
    return this.run(DomainType.GENERAL_LOCK_GET_REMOTE_PARAMS_SET_BY_OPT_TYPE, () =>
      getRemoteSetting(card, optType),
    );
  }

  /** Takes the state of the lock's features from `lastStatus`, if given. This saves a request. */
  getLockStatus(card: Card, lastStatus?: lockStatus.LockStatus, signal?: AbortSignal) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_DEVICE_STATUS, () =>
      lockStatus.getLockStatus(card, lastStatus, signal),
    );
  }

  /**
   * Turns a feature such as the child lock on or off. `user`: the signed-in user, whose name the lock's
   * records then show.
   */
  @queued()
  setFeatureMode(
    card: Card,
    status: GeneralLockStatus,
    user: Pick<LockUserRow, 'displayName' | 'userName'> | null | undefined,
    change: lockStatus.FeatureChange,
  ) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_SUBMIT_LOCK_PARAMS_CONFIG, () =>
      lockStatus.setFeatureMode(card, status, user, change),
    );
  }

  /** Resolves to the new firmware, or to null if the lock has the latest. */
  checkDeviceNewVersion(card: Card) {
    return this.run(DomainType.CHECK_DEVICE_NEW_VERSION, () => lockStatus.checkNewVersion(card));
  }
}
