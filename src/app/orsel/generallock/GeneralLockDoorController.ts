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

/** Visitors, monitoring and temporary passwords of General locks. */
export abstract class GeneralLockDoorController extends GeneralLockAdminController {
  // Visitors

  /** Resolves to the requests of visitors at all locks of the user. */
  getCurrentRemoteUnlockTask() {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_CURRENT_REMOTE_UNLOCK_TASK, () =>
      remoteUnlock.getCurrentTasks(),
    );
  }

  /** Resolves to the request of a visitor at this lock, if there is one. */
  getGeneralLockRemoteUnlockTask(lockInfo: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK, async () => ({
      remoteTask: await remoteUnlock.getTaskAt(lockInfo),
      lockInfo,
    }));
  }

  /** Like `getGeneralLockRemoteUnlockTask`, but by device ID and with the result of `getPhoneKey`. */
  readonly getRemoteUnlockTaskExist = remoteUnlock.getRemoteUnlockTaskExist;

  /** Resolves to the ID by which the web page for visitors identifies this phone. */
  getPhoneKey() {
    return this.run(
      // There is no separate request type for the phone's ID.
      DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK,
      remoteUnlock.getPhoneKeySn,
    );
  }

  /**
   * Answers the request of a visitor. `operation`: one of `REMOTE_UNLOCK_TASK_OPEN_STATUS`. `ANSWER` only
   * takes a video call; the user decides about the door later. `entry`: the "RemoteUnlock" entry of the
   * lock's features. `beforeSending` can throw to prevent the answer.
   */
  optNormalRemoteUnlockTask(
    task: RemoteUnlockTask | null,
    password: string,
    operation: number,
    entry: RemoteUnlockEntry | undefined,
    card: Card,
    beforeSending?: () => void,
  ) {
    const answer = { task, password, operation, beforeSending };
    return this.run(DomainType.LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK, () =>
      remoteUnlock.answerGeneralRemoteUnlock(card, entry, answer),
    );
  }

  /** Cancels a visitor's request when its web page closes. `params`: data from this page. */
  callCancelUnlockApi(params: PageParams) {
    return this.run(DomainType.LOCAL_MANAGER_OPT_CANCELREMOTE_UNLICK_TASK, () =>
      remoteUnlock.cancelForPage(params),
    );
  }

  /** `type`: 0 for a visitor's call, 1 for monitoring. `videoTime`: seconds. */
  submitVideoDuration(type: number, tid: string, videoTime: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_SUBMIT_LOOK_OUTSIDE, () =>
      GENERAL_LOCK_API.GENERAL_LOCK_SUBMIT_VIDEO_DURATION({ type, tid, videoTime }),
    );
  }

  // Monitoring the door

  /** Asks the lock to show the door with its camera. */
  reqRemoteVideoLook(card: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_REQ_REMOTE_LOOK, () =>
      doorMonitoring.startMonitoring(card),
    );
  }

  /** Resolves to undefined until the lock has answered. */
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

  /** Like `closeRemoteVideoLook`. `params`: the stop command, built by a web page. */
  callCloseRemoteVideoLookApi(params: PageParams) {
    return this.run(DomainType.LOCAL_MANAGER_CLOSE_REMOTE_LOOK, () =>
      doorMonitoring.stopMonitoringForPage(params),
    );
  }

  /** `command`: one of the two light commands in `REMOTE_LOOK_OUTSIDE_CMD`. */
  toggleFillLight(tid: string, command: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_REMOTE_LOOK_TOGGLE_FILL_LIGHT, () =>
      doorMonitoring.sendMonitorCommand(tid, command),
    );
  }

  /** Reports whether the user could see the door. */
  async submitRemoteVideoLookOPTResult(tid: string, result: number = CANCEL) {
    if (result !== CANCEL) {
      await this.run(DomainType.GENERAL_LOCK_LOCAL_REMOTE_LOOK_OPT_LIST_RESULT, () =>
        GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT({ tid, result }),
      );
    }
  }

  // Temporary passwords. `password`: the user's own password on the lock. `start`: "yyyy-MM-dd hh:mm".
  // `index`: position in the list of validity periods (`pickerData`).

  /** Creates a temporary password and adds it to the history. */
  @queued()
  generateOTPPwd(card: Card, password: string, start: string, index: number, oneTime: OneTime) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, () =>
      tempPasswords.generateGeneralOTPPwd(card, password, { start, index, oneTime }),
    );
  }

  /**
   * Reveals a temporary password that the history shows masked. With a wrong `password`, the result is wrong
   * too, but there is no error.
   */
  openCompletePassword(row: TempPwdRow, password: string, card: Card) {
    return this.run(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, () =>
      tempPasswords.openCompleteGeneralPassword(row, password, card),
    );
  }

  /** Creates a temporary password for a web page, which keeps its own history. */
  @queued()
  h5GenerateOTPPwd(card: Card, password: string, start: string, index: number, oneTime: OneTime) {
    return this.run(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, () =>
      tempPasswords.generateForPage(card, password, { start, index, oneTime }),
    );
  }

  /** Computes a password from `h5GenerateOTPPwd` again. */
  h5OpenCompletePassword(params: tempPasswords.PageTempPwdParams, card: Card) {
    return this.run(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, () =>
      tempPasswords.recomputeForPage(params, card),
    );
  }

  /** Signs a temporary password, so that a web page can revoke it. */
  h5GetRevokePasswordSign(encPwd: string) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_REVOKE_PASSWORD_SIGN, () =>
      tempPasswords.signRevocation(encPwd),
    );
  }

  // For the platform's web pages

  readonly shareToSystem = webPages.shareToSystem;
  /** Signs a text with the user's key. Resolves to null if this fails. */
  readonly getSignData = webPages.getSignData;
  readonly verifyServerSign = webPages.verifyServerSign;
  readonly SSLRequest = webPages.SSLRequest;
}
