import type { GeneralLockStatus } from '@orsel/cloud/api/answers/generalLock';
import type { LockUserRow, RemoteUnlockTask } from '@orsel/cloud/api/answers/locks';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser, LockOfUsers } from '@orsel/lockfamilies/localmanager/users';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { isSimplePassword } from '@orsel/lockfamilies/texts/isSimplePassword';
import { type BindingCode, getBindStatus, readPasswordReset, sendBindInfo } from './binding';
import * as lockStatus from './lockStatus';
import * as lockUsers from './lockUsers';
import * as remoteOperations from './remoteOperations';
import { getRemoteSetParams, getSettingOfLock } from './remoteSettings';
import { getKeepAlive } from './shared/keepAlive';
import { KeepAliveRefusal, KnownRefusal } from './shared/refusals';

type Card = CardDeviceInfoModel;

const tolvinLocks = () => LocalManagerController.getInstance();

/** Binding a General lock, its users with their phones and passwords, its settings and its state. */
export abstract class GeneralLockAdminController extends BaseController {
  protected override fail(type: number, failure: unknown, to: Receiver, data?: unknown) {
    if (failure instanceof KeepAliveRefusal) {
      this.finish(failure.type, failure.version, to);
    } else if (failure instanceof KnownRefusal) {
      super.fail(failure.type, undefined, to);
    } else {
      super.fail(type, failure, to, data);
    }
  }

  // The same as for Tolvin locks

  getUserList(to: Receiver, lock: LockOfUsers, keyType?: number) {
    return tolvinLocks().getUserList(to, lock, keyType);
  }

  getUserDetail(to: Receiver, card: LockIds, user: Pick<LockUserRow, 'userName'>) {
    return tolvinLocks().getUserDetail(to, card, user);
  }

  setLockDisplayName(to: Receiver, card: LockIds, name: string) {
    return tolvinLocks().setLockDisplayName(to, card, name);
  }

  setLockUserDisplayName(to: Receiver, card: LockIds, userName: string, name: string) {
    return tolvinLocks().setLockUserDisplayName(to, card, userName, name);
  }

  getRemoteUnlockTask(to: Receiver, lock: Pick<Card, 'lockSn' | 'deviceId'>) {
    return tolvinLocks().getRemoteUnlockTask(to, lock);
  }

  checkRemoteTaskResult(to: Receiver, task: RemoteUnlockTask | null) {
    return tolvinLocks().checkRemoteTaskResult(to, task);
  }

  getTempPwdHistory(to: Receiver, lockSn: string) {
    return tolvinLocks().getTempPwdHistory(to, lockSn);
  }

  clearTempPwdHistory(to: Receiver, lockSn: string) {
    return tolvinLocks().clearTempPwdHistory(to, lockSn);
  }

  readonly isSimplePassword = isSimplePassword;

  // Binding, and the administrator's password

  /** Reports the cloud's result code; a lock that is bound already has a request type of its own. */
  sendBindGeneralLockSMS(to: Receiver, code: BindingCode) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_SEND_BIND_INFO, to, () => sendBindInfo(code));
  }

  /** Reports `status`, 1 when the lock is bound; then `deviceInfo` is its card. */
  getBindGeneralLockStatus(to: Receiver, deviceId: string) {
    return this.report(DomainType.GENERAL_LOCK_GET_BIND_STATUS, to, () => getBindStatus(deviceId));
  }

  /** `payload` is the custom data of the lock's QR code. */
  getResetAdminPwdData(to: Receiver, payload: string) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD, to, () =>
      readPasswordReset(payload),
    );
  }

  // Lock users

  readonly getCurrentLockUserInfo = lockUsers.getCurrentLockUserInfo;
  readonly getUnlockPeriod = lockUsers.getUnlockPeriod;

  getUserRemoteSettingState(to: Receiver, query: lockUsers.SettingQuery) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_SETTING_STATE, to, () =>
      lockUsers.pendingSettings(query),
    );
  }

  /** Reports only why it can't be done, and gives -1 for the first list then. */
  async getShareUserList(to: Receiver, card: Card): Promise<lockUsers.ShareUsers> {
    try {
      return await lockUsers.getShareUsers(card);
    } catch (failure) {
      this.fail(DomainType.USERS_GET_USER_LIST, failure, to);
      return { notSettingPhoneUserList: -1, allUserList: [] };
    }
  }

  /**
   * Whether the signed-in user has a password on the lock to prove who it is. That there is none, or
   * that it is being changed, are failures with request types of their own.
   */
  getPasswordState(to: Receiver, card: Card) {
    return this.report(DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL, to, () =>
      lockUsers.getPasswordState(card),
    );
  }

  /** Reports nothing while the lock could not take a password. */
  async getUserNeedSetPwd(to: Receiver, card: Card, user: ListedUser): Promise<void> {
    const type = DomainType.GENERAL_LOCK_LOCAL_GET_USER_NEED_SET_PWD;
    try {
      const isNeeded = await lockUsers.needsPassword(card, user);
      if (isNeeded !== undefined) {
        this.finish(type, isNeeded, to);
      }
    } catch (failure) {
      this.fail(type, failure, to);
    }
  }

  // What the lock is asked to do. A success means that the cloud has taken the task.

  /** Without a `toLocalUid` a new lock user is made; they get the nickname. */
  remoteAddGeneralLockUserPhoneNumber(
    to: Receiver,
    phoneNumber: string,
    countryCode: string,
    card: Card,
    nickname: string,
    password = '',
    toLocalUid: number | string = '',
  ) {
    const phone = { phoneNumber, countryCode, nickname, password, toLocalUid };
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REMOTE_ADD_USER_PHONE_NUMBER, to, () =>
      remoteOperations.addPhoneNumber(card, phone),
    );
  }

  remoteDeleteGeneralLockUserPhoneNumber(
    to: Receiver,
    card: Card,
    user: Pick<LockUserRow, 'userId'>,
    password = '',
  ) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REMOTE_DELETE_USER_PHONE_NUMBER, to, () =>
      remoteOperations.deletePhoneNumber(card, user, password),
    );
  }

  /** `kind`: one of the three password changes of `GENERAL_LOCK_USER_REMOTE_SETTING_TYPE`. */
  remoteOperateGeneralLockUserPassword(
    to: Receiver,
    card: Card,
    kind: number,
    next = '',
    current = '',
  ) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REMOTE_OPERATE_USER_PASSWORD, to, () =>
      remoteOperations.changePassword(card, kind, { current, next }),
    );
  }

  disableLockUser(to: Receiver, password: string, card: Card, userName: string) {
    return this.report(DomainType.DISABLE_LOCK_USER, to, () =>
      remoteOperations.disableLockUser(card, password, userName),
    );
  }

  enableLockUser(to: Receiver, password: string, card: Card, userName: string) {
    return this.report(DomainType.ENABLE_LOCK_USER, to, () =>
      remoteOperations.enableLockUser(card, password, userName),
    );
  }

  disableKey(to: Receiver, password: string, card: Card, keySn: string) {
    return this.report(DomainType.DISABLE_KEY, to, () =>
      remoteOperations.disableKey(card, password, keySn),
    );
  }

  enableKey(to: Receiver, password: string, card: Card, keySn: string) {
    return this.report(DomainType.ENABLE_KEY, to, () =>
      remoteOperations.enableKey(card, password, keySn),
    );
  }

  /** Changes the name on the lock itself. */
  editLockLocalUserName(to: Receiver, card: Card, uid: number | string, name: string) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_UPDATE_LOCK_LOCAL_USER_NAME, to, () =>
      remoteOperations.renameLockUser(card, uid, name),
    );
  }

  /** The user gives up the lock. Reports its serial. */
  deleteLock(to: Receiver, card: Card) {
    return this.report(DomainType.DELETE_LOCK, to, () => remoteOperations.leaveLock(card));
  }

  // Settings and state

  readonly getKeepAlive = getKeepAlive;
  readonly getDeviceConfigInfo = lockStatus.getDeviceConfigInfo;

  /** Reports the setting, with a failure too. */
  remoteSetLockParams(to: Receiver, card: Card, params: remoteOperations.LockSetting) {
    return this.report(
      DomainType.GENERAL_LOCK_LOCAL_REMOTE_SET_PARAMS,
      to,
      () => remoteOperations.setLockParams(card, params),
      { dataOnFailure: params },
    );
  }

  getRemoteSetParams(to: Receiver, card: Card) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_SET_PARAMS, to, () =>
      getRemoteSetParams(card),
    );
  }

  getRemoteParamsSetByOptType(to: Receiver, card: Card, optType: number) {
    return this.report(DomainType.GENERAL_LOCK_GET_REMOTE_PARAMS_SET_BY_OPT_TYPE, to, () =>
      getSettingOfLock(card, optType),
    );
  }

  /** Reports a `LockStatusAnswer`. */
  getLockStatus(to: Receiver, card: Card) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_DEVICE_STATUS, to, () =>
      lockStatus.getLockStatus(card),
    );
  }

  setFeatureMode(
    to: Receiver,
    card: Card,
    status: Pick<GeneralLockStatus, 'onlineV2'>,
    user: Pick<LockUserRow, 'displayName' | 'userName'> | null | undefined,
    change: lockStatus.FeatureChange,
    openM_Child = false,
  ) {
    const type = DomainType.GENERAL_LOCK_LOCAL_SUBMIT_LOCK_PARAMS_CONFIG;
    return this.report(type, to, async () => ({
      data: await lockStatus.setFeatureMode(card, status, user, change),
      openM_Child,
    }));
  }

  checkDeviceNewVersion(to: Receiver, card: Card) {
    return this.report(DomainType.CHECK_DEVICE_NEW_VERSION, to, () =>
      lockStatus.checkNewVersion(card),
    );
  }
}
