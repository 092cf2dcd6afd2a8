import type { D1RemoteUnlockTask } from '@orsel/cloud/api/answers/d1';
import { D1_API } from '@orsel/cloud/api/D1_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log_W } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { endWithAccount } from '@orsel/foundation/session/accountServices';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { OneTime } from '@platform/native/OTPGeneratorModule';
import { addLockUser } from './smartlock/addLockUser';
import { answerRemoteUnlock } from './smartlock/answerRemoteUnlock';
import { getUnlockRecord, getWarningRecord, hasNewWarningRecord } from './smartlock/records';
import { generateOTPPwd } from './smartlock/tempPwd';
import { clearTempPwdHistory } from './temppwd/history';
import { getDisplayUnlockType, getDisplayWarningType } from './texts/d1Records';

interface Lock {
  readonly lockSn: string;
}

const end = () => SmartLockLocalController.setInstanceNull();

/** D1 locks, which have a back end of their own. */
export class SmartLockLocalController extends BaseController {
  /** Somebody at a door, since the cloud was last asked. */
  private remoteUnlockTask: D1RemoteUnlockTask | null = null;

  constructor() {
    super();
    endWithAccount(end);
  }

  // The lock and its users

  setLockDisplayName(to: Receiver, lockSn: string, nickname: string) {
    return this.report(DomainType.SMART_LOCK_LOCAL_SET_LOCK_DISPLAY_NAME, to, async () => {
      const answer = await D1_API.SET_LOCK_NICKNAME({ lockSn, nickname });
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, true);
      return answer;
    });
  }

  /**
   * Without a user it takes the lock off the account. A user who is named but has no id would do that
   * too, so it fails for them.
   */
  async unbindLock(to: Receiver, lockSn: string, ...user: [uid?: string | number]): Promise<void> {
    const type = DomainType.SMART_LOCK_LOCAL_UNBIND_LOCK;
    try {
      const [uid = ''] = user;
      if (user.length > 0 && uid === '') {
        throw new Error('The user to remove has no id');
      }
      await D1_API.UNBIND_LOCK({ lockSn, uid });
    } catch (failure) {
      this.fail(type, failure, to);
      return;
    }
    this.finish(type, lockSn, to);
    AppEventBus.emit(EventType.EVENT_TYPE_ON_DELETE_DEVICE, {});
  }

  /** Reports the whole answer; its `data` holds the users. */
  getLockUserList(to: Receiver, lockSn: string) {
    return this.report(DomainType.SMART_LOCK_LOCAL_GET_LOCK_USER_LIST, to, () =>
      D1_API.GET_LOCK_USER_LIST({ lockSn }),
    );
  }

  /** Reports { resultData, toUserInfo }, an `AddedUser`. */
  addLockUser(
    to: Receiver,
    phoneNumber: string,
    countryCode: string,
    lockSn: string,
    role: number = locks.DEVICE_ROLE.NORMAL,
  ) {
    return this.report(DomainType.SMART_LOCK_LOCAL_ADD_LOCK_USER, to, () =>
      addLockUser(lockSn, { phoneNumber, countryCode }, role, (authKeyLabel, userKeyLabel) =>
        this.buildLicenseRequest(authKeyLabel, userKeyLabel, role),
      ),
    );
  }

  // Records; pages count from 0

  getUnlockRecord(to: Receiver, lockSn: string, page: number, pageSize: number) {
    return this.report(DomainType.SMART_LOCK_LOCAL_GET_UNLOCK_RECORD, to, () =>
      getUnlockRecord(lockSn, page, pageSize),
    );
  }

  /** The first page marks all alarms as seen. */
  getWarningRecord(to: Receiver, lockSn: string, page: number, pageSize: number) {
    return this.report(DomainType.SMART_LOCK_LOCAL_GET_WARNING_RECORD, to, () =>
      getWarningRecord(lockSn, page, pageSize),
    );
  }

  /** Reports { showMask, warningRecord }: whether there is an alarm not seen yet, and the newest. */
  hasNewWarningRecord(
    to: Receiver,
    lockSn: string,
    page: number,
    pageSize: number,
    lastUnlockRecord?: object | null,
  ) {
    return this.report(DomainType.SMART_LOCK_LOCAL_HAS_NEW_WARNING_RECORD, to, () =>
      hasNewWarningRecord(lockSn, page, pageSize, lastUnlockRecord),
    );
  }

  readonly getDisplayUnlockType = getDisplayUnlockType;
  readonly getDisplayWarningType = getDisplayWarningType;

  // Remote unlocking

  /** Reports the request of somebody at the door, or null. The next two are about it. */
  getRemoteUnlockTask(to: Receiver, { lockSn }: Lock) {
    return this.report(DomainType.SMART_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK, to, async () => {
      const { data } = await D1_API.GET_REMOTE_UNLOCK_TASK({ lockSn });
      this.remoteUnlockTask = data ?? null;
      return this.remoteUnlockTask;
    });
  }

  /** Reports nothing without a request, as the next. */
  checkRemoteTaskResult(to: Receiver, lock: Lock) {
    return this.report(DomainType.SMART_LOCK_LOCAL_CHECK_REMOTE_UNLOCK_RESULT, to, async () => {
      const task = this.taskOf(lock);
      return task && (await D1_API.CHECK_REMOTE_TASK_RESULT({ tid: task.tid })).data;
    });
  }

  /** Reports the whole answer. `operation` is one of D1_REMOTE_UNLOCK_TASK_OPEN_STATUS. */
  optRemoteUnlockTask(to: Receiver, lock: Lock, operation: number, password = '') {
    return this.report(DomainType.SMART_LOCK_LOCAL_OPT_REMOTE_UNLOCK_TASK, to, async () => {
      // The visitor may have rung again.
      const { data: newest } = await D1_API.GET_REMOTE_UNLOCK_TASK({ lockSn: lock.lockSn });
      this.remoteUnlockTask = newest ?? this.remoteUnlockTask;
      const task = this.taskOf(lock);
      return task && answerRemoteUnlock(task, operation, password);
    });
  }

  /** What was kept of another lock says nothing about this one. */
  private taskOf({ lockSn }: Lock): D1RemoteUnlockTask | undefined {
    const task = this.remoteUnlockTask;
    return task && CommonUtils.equals(task.lockSn, lockSn) ? task : undefined;
  }

  // Temporary passwords

  /** `start` is "yyyy-MM-dd hh:mm", `index` that of a period in `pickerData`. */
  generateOTPPwd(
    to: Receiver,
    lockSn: string,
    start: string,
    index: number,
    oneTime: OneTime,
    lockPwd: string,
  ) {
    return this.report(DomainType.SMART_LOCK_CREATE_OTP_PWD, to, () =>
      generateOTPPwd(lockSn, lockPwd, { start, index, oneTime }),
    );
  }

  clearTempPwdHistory(to: Receiver, lockSn: string) {
    return this.report(DomainType.SMART_LOCK_CLEAR_OTP_PWD, to, () => clearTempPwdHistory(lockSn));
  }

  /** Opens the phone's SMS composer. */
  openSms(text: string) {
    new SystemManager().openSms(text).catch((failure) => Log_W('The SMS did not open', failure));
  }
}
