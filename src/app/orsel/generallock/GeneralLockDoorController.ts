import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { queued } from '@orsel/foundation/results/queued';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import type { RemoteUnlockEntry } from '@orsel/lockfamilies/tolvin/remoteUnlock';
import type { OneTime } from '@platform/native/OTPGeneratorModule';
import * as doorMonitoring from './doorMonitoring';
import { GeneralLockAdminController } from './GeneralLockAdminController';
import * as remoteUnlock from './remoteUnlock';
import * as tempPasswords from './tempPasswords';
import * as webPages from './webPageServices';

type Card = CardDeviceInfoModel;
type PageParams = Readonly<Record<string, unknown>>;

const { CANCEL } = remoteOperations.REMOTE_LOOK_OUTSIDE_OPT_LIST_RESULT;

/** Letting people in through a General lock, and seeing who is there. */
export abstract class GeneralLockDoorController extends GeneralLockAdminController {
  // A visitor asks to be let in

  /** At the doors of all the user's locks. */
  getCurrentRemoteUnlockTask() {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_CURRENT_REMOTE_UNLOCK_TASK, () =>
      remoteUnlock.getCurrentTasks(),
    );
  }

  getGeneralLockRemoteUnlockTask(lockInfo: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK, async () => ({
      remoteTask: await remoteUnlock.getTaskAt(lockInfo),
      lockInfo,
    }));
  }

  readonly getRemoteUnlockTaskExist = remoteUnlock.getRemoteUnlockTaskExist;

  /** By it the web page of a visitor knows this phone. */
  getPhoneKey() {
    return this.run(
      DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK,
      remoteUnlock.getPhoneKeySn,
    );
  }

  /**
   * `operation` is one of `REMOTE_UNLOCK_TASK_OPEN_STATUS`: a call can be taken before anything is
   * decided. `entry` is that of "RemoteUnlock" in the lock's features. Gives the cloud's answer, or null
   * for a lock that goes by another protocol.
   */
  optNormalRemoteUnlockTask(
    task: RemoteUnlockTask | null,
    password: string,
    operation: number,
    entry: RemoteUnlockEntry | undefined,
    card: Card,
  ) {
    return this.run(DomainType.LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK, () =>
      remoteUnlock.answerGeneralRemoteUnlock(card, entry, { task, password, operation }),
    );
  }

  /** `params` are those of the web page that was left. */
  callCancelUnlockApi(params: PageParams) {
    return this.run(DomainType.LOCAL_MANAGER_OPT_CANCELREMOTE_UNLICK_TASK, () =>
      remoteUnlock.cancelForPage(params),
    );
  }

  /** `type`: 0 a visitor's call, 1 the door was watched. */
  submitVideoDuration(type: number, tid: string, videoTime: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_SUBMIT_LOOK_OUTSIDE, () =>
      GENERAL_LOCK_API.GENERAL_LOCK_SUBMIT_VIDEO_DURATION({ type, tid, videoTime }),
    );
  }

  // Watching the door

  reqRemoteVideoLook(card: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_REQ_REMOTE_LOOK, () =>
      doorMonitoring.startMonitoring(card),
    );
  }

  /** Nothing while the lock has not answered. */
  getRemoteVideoLookStatus(card: Card, tid: string) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_LOOK_STATUS, () =>
      doorMonitoring.getMonitorStatus(card, tid),
    );
  }

  closeRemoteVideoLook(tid: string) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_CLOSE_REMOTE_LOOK, () =>
      doorMonitoring.stopMonitoring(tid),
    );
  }

  callCloseRemoteVideoLookApi(params: PageParams) {
    return this.run(DomainType.LOCAL_MANAGER_CLOSE_REMOTE_LOOK, () =>
      doorMonitoring.stopMonitoringForPage(params),
    );
  }

  /** `command`: one of the two for the lock's light in `REMOTE_LOOK_OUTSIDE_CMD`. */
  toggleFillLight(tid: string, command: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_REMOTE_LOOK_TOGGLE_FILL_LIGHT, () =>
      doorMonitoring.sendMonitorCommand(tid, command),
    );
  }

  /** Whether the door could be seen. A user who changed their mind gives nothing to tell. */
  async submitRemoteVideoLookOPTResult(tid: string, result: number = CANCEL) {
    if (result !== CANCEL) {
      await this.run(DomainType.GENERAL_LOCK_LOCAL_REMOTE_LOOK_OPT_LIST_RESULT, () =>
        GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT({ tid, result }),
      );
    }
  }

  // Temporary passwords. `password` is the user's own on the lock, `start` is "yyyy-MM-dd hh:mm", `index`
  // that of a period in `pickerData`.

  @queued()
  generateOTPPwd(card: Card, password: string, start: string, index: number, oneTime: OneTime) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, () =>
      tempPasswords.generateGeneralOTPPwd(card, password, { start, index, oneTime }),
    );
  }

  /** The whole password of a row. With the wrong password it is another one, not a failure. */
  openCompletePassword(row: TempPwdRow, password: string, card: Card) {
    return this.run(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, () =>
      tempPasswords.openCompleteGeneralPassword(row, password, card),
    );
  }

  @queued()
  h5GenerateOTPPwd(card: Card, password: string, start: string, index: number, oneTime: OneTime) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, () =>
      tempPasswords.generateForPage(card, password, { start, index, oneTime }),
    );
  }

  h5OpenCompletePassword(params: tempPasswords.PageTempPwdParams, card: Card) {
    return this.run(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, () =>
      tempPasswords.completeForPage(params, card),
    );
  }

  h5GetRevokePasswordSign(encPwd: string) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_REVOKE_PASSWORD_SIGN, () =>
      tempPasswords.signRevocation(encPwd),
    );
  }

  // For the platform's web pages

  readonly shareToSystem = webPages.shareToSystem;
  readonly getSignData = webPages.getSignData;
  readonly verifyServerSign = webPages.verifyServerSign;
  readonly SSLRequest = webPages.SSLRequest;
}
