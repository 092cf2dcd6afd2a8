import { D1_API } from '@orsel/cloud/api/D1_API';
import type { D1RemoteUnlockTask } from '@orsel/cloud/api/responses/d1';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { Log_W } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { queued } from '@orsel/foundation/results/queued';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { OneTime } from '@platform/native/OTPGeneratorModule';
import { addLockUser } from './d1/addLockUser';
import { answerD1RemoteUnlock } from './d1/answerD1RemoteUnlock';
import { getD1UnlockRecord, getD1WarningRecord, hasNewD1WarningRecord } from './d1/records';
import { generateD1OTPPwd } from './d1/tempPwd';
import { removeD1Lock, removeLockUser } from './d1/unbindLock';
import { clearTempPwdHistory } from './temppwd/history';
import { getD1DisplayUnlockType, getDisplayWarningType } from './texts/d1Records';

const {
  EVENT_TYPE_ON_REFRESH_HOME_PAGE: DEVICES,
  EVENT_TYPE_ON_DELETE_DEVICE: DEVICE_DELETED,
  EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST: LOCK_USERS,
} = EventType;

interface Lock {
  readonly lockSn: string;
}

const resetController = () => SmartLockLocalController.setInstanceNull();

/** Operations on D1 locks. */
export class SmartLockLocalController extends BaseController {
  /** The last known request of a visitor at each lock, by the lock's serial number. */
  private readonly remoteUnlockTasks = new Map<string, D1RemoteUnlockTask | undefined>();

  constructor() {
    super();
    onNextSignOut(resetController);
  }

  // Locks and their users

  @queued()
  setLockDisplayName(lockSn: string, nickname: string) {
    return this.runAndEmit(DomainType.SMART_LOCK_LOCAL_SET_LOCK_DISPLAY_NAME, DEVICES, () =>
      D1_API.SET_LOCK_NICKNAME({ lockSn, nickname }),
    );
  }

  /**
   * Removes a user from the lock, or the lock from the account if `user` is omitted. `user` is a rest
   * parameter, so that an undefined ID fails instead of removing the lock.
   */
  @queued('D1 users')
  unbindLock(lockSn: string, ...user: [uid?: string | number]) {
    const type = DomainType.SMART_LOCK_LOCAL_UNBIND_LOCK;
    return user.length > 0
      ? this.runAndEmit(type, LOCK_USERS, () => removeLockUser(lockSn, ...user))
      : this.runAndEmit(type, DEVICE_DELETED, () => removeD1Lock(lockSn));
  }

  getLockUserList(lockSn: string) {
    return this.run(DomainType.SMART_LOCK_LOCAL_GET_LOCK_USER_LIST, () =>
      D1_API.GET_LOCK_USER_LIST({ lockSn }),
    );
  }

  @queued('D1 users')
  addLockUser(
    phoneNumber: string,
    countryCode: string,
    lockSn: string,
    role: number = locks.DEVICE_ROLE.NORMAL,
  ) {
    return this.runAndEmit(DomainType.SMART_LOCK_LOCAL_ADD_LOCK_USER, LOCK_USERS, () =>
      addLockUser(lockSn, { phoneNumber, countryCode }, role, (authKeyLabel, userKeyLabel) =>
        this.buildLicenseRequest(authKeyLabel, userKeyLabel, role),
      ),
    );
  }

  // Records, in pages that start at 0

  getUnlockRecord(lockSn: string, page: number, pageSize: number, signal?: AbortSignal) {
    return this.run(DomainType.SMART_LOCK_LOCAL_GET_UNLOCK_RECORD, () =>
      getD1UnlockRecord(lockSn, page, pageSize, signal),
    );
  }

  /** Loading the first page marks all alarms as seen. */
  getWarningRecord(lockSn: string, page: number, pageSize: number) {
    return this.run(DomainType.SMART_LOCK_LOCAL_GET_WARNING_RECORD, () =>
      getD1WarningRecord(lockSn, page, pageSize),
    );
  }

  /**
   * Resolves to the newest alarm and to `showMask`, which is true if the user hasn't seen it. A seen alarm is
   * left out if there is a `lastUnlockRecord` to show instead.
   */
  hasNewWarningRecord(
    lockSn: string,
    page: number,
    pageSize: number,
    lastUnlockRecord?: object | null,
  ) {
    return this.run(DomainType.SMART_LOCK_LOCAL_HAS_NEW_WARNING_RECORD, () =>
      hasNewD1WarningRecord(lockSn, page, pageSize, lastUnlockRecord),
    );
  }

  /** Returns the text and icon for an unlock record. */
  readonly getDisplayUnlockType = getD1DisplayUnlockType;
  /** Returns the text and icon for an alarm. */
  readonly getDisplayWarningType = getDisplayWarningType;

  // Remote unlocking

  /** Resolves to the request of a visitor, or to null. */
  getRemoteUnlockTask({ lockSn }: Lock) {
    return this.run(DomainType.SMART_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK, async () => {
      const { data } = await D1_API.GET_REMOTE_UNLOCK_TASK({ lockSn });
      this.remoteUnlockTasks.set(lockSn, data ?? undefined);
      return data ?? null;
    });
  }

  checkRemoteTaskResult({ lockSn }: Lock, givenTask?: D1RemoteUnlockTask) {
    return this.run(DomainType.SMART_LOCK_LOCAL_CHECK_REMOTE_UNLOCK_RESULT, async () => {
      const task = givenTask ?? this.remoteUnlockTasks.get(lockSn);
      return task && (await D1_API.CHECK_REMOTE_TASK_RESULT({ tid: task.tid })).data;
    });
  }

  /**
   * Answers the request of a visitor. `operation`: one of D1_REMOTE_UNLOCK_TASK_OPEN_STATUS. `beforeSending`
   * can throw to prevent the answer.
   */
  optRemoteUnlockTask(
    { lockSn }: Lock,
    operation: number,
    password = '',
    beforeSending: (task: D1RemoteUnlockTask) => void = () => undefined,
  ) {
    return this.run(DomainType.SMART_LOCK_LOCAL_OPT_REMOTE_UNLOCK_TASK, async () => {
      // Fetches the newest request, because the visitor may have rung again.
      const { data: newest } = await D1_API.GET_REMOTE_UNLOCK_TASK({ lockSn });
      const task = newest ?? this.remoteUnlockTasks.get(lockSn);
      this.remoteUnlockTasks.set(lockSn, task);
      return task && answerD1RemoteUnlock(task, operation, password, () => beforeSending(task));
    });
  }

  // Temporary passwords

  /**
   * `lockPwd`: the lock's password for remote unlocking. `start`: "yyyy-MM-dd hh:mm". `index`: position of
   * the validity period in `pickerData`.
   */
  @queued()
  generateOTPPwd(lockSn: string, lockPwd: string, start: string, index: number, oneTime: OneTime) {
    return this.run(DomainType.SMART_LOCK_CREATE_OTP_PWD, () =>
      generateD1OTPPwd(lockSn, lockPwd, { start, index, oneTime }),
    );
  }

  clearTempPwdHistory(lockSn: string) {
    return this.run(DomainType.SMART_LOCK_CLEAR_OTP_PWD, () => clearTempPwdHistory(lockSn));
  }

  openSms(text: string) {
    new SystemManager()
      .openSms(text)
      .catch((error) => Log_W('The SMS app could not be opened', error));
  }
}

export const d1Locks = () => SmartLockLocalController.getInstance();
