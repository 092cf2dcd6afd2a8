import type { RemoteUnlockTask } from '@orsel/cloud/api/answers/locks';
import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { RemoteUnlockEntry } from '@orsel/lockfamilies/localmanager/remoteUnlock';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import type { OneTime } from '@platform/native/OTPGeneratorModule';
import * as doorMonitoring from './doorMonitoring';
import { GeneralLockAdminController } from './GeneralLockAdminController';
import * as remoteUnlock from './remoteUnlock';
import { KeepAliveRefusal } from './shared/refusals';
import * as tempPasswords from './tempPasswords';
import * as webPages from './webPageServices';

type Card = CardDeviceInfoModel;
type PageParams = Readonly<Record<string, unknown>>;

const { REFUSE, ANSWER } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
const { CANCEL } = remoteOperations.REMOTE_LOOK_OUTSIDE_OPT_LIST_RESULT;

/** Letting people in through a General lock, and seeing who is there. */
export abstract class GeneralLockDoorController extends GeneralLockAdminController {
  // A visitor asks to be let in

  /** Reports the `CurrentUnlockTasks` of all the user's locks. */
  getCurrentRemoteUnlockTask(to: Receiver) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_CURRENT_REMOTE_UNLOCK_TASK, to, () =>
      remoteUnlock.getCurrentTasks(),
    );
  }

  getGeneralLockRemoteUnlockTask(to: Receiver, lockInfo: Card) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK, to, async () => ({
      remoteTask: await remoteUnlock.getTaskAt(lockInfo),
      lockInfo,
    }));
  }

  readonly getRemoteUnlockTaskExist = remoteUnlock.getRemoteUnlockTaskExist;

  /**
   * `operation` is one of `REMOTE_UNLOCK_TASK_OPEN_STATUS`, `entry` that of "RemoteUnlock" in the lock's
   * features. Reports the cloud's answer, that to a refusal under a type of its own, or null for a lock
   * that goes by another protocol.
   */
  optNormalRemoteUnlockTask(
    to: Receiver,
    task: RemoteUnlockTask | null,
    password: string,
    operation: number,
    entry: RemoteUnlockEntry | undefined,
    card: Card,
  ): Promise<void> {
    const opening = DomainType.LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK;
    const answered = {
      [REFUSE]: DomainType.LOCAL_MANAGER_OPT_CANCELREMOTE_UNLICK_TASK,
      [ANSWER]: DomainType.LOCAL_MANAGER_OPT_VIDEO_ANSWER_UNLICK_TASK,
    }[operation];
    return remoteUnlock.answerVisitor(card, entry, { task, password, operation }).then(
      (answer) => this.finish(answered ?? opening, answer, to),
      (failure) => this.fail(opening, failure, to),
    );
  }

  /** The same for a call, which can be taken before anything is decided. */
  optVideoRemoteUnlockTask(
    to: Receiver,
    task: RemoteUnlockTask | null,
    password: string,
    operation: number,
    entry: RemoteUnlockEntry | undefined,
    card: Card,
  ): Promise<void> {
    if (!task) {
      return this.report(DomainType.LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK, to, () => null);
    }
    return this.optNormalRemoteUnlockTask(to, task, password, operation, entry, card);
  }

  /** `params` are those of the web page that was left. */
  callCancelUnlockApi(to: Receiver, params: PageParams) {
    return this.report(DomainType.LOCAL_MANAGER_OPT_CANCELREMOTE_UNLICK_TASK, to, () =>
      remoteUnlock.cancelForPage(params),
    );
  }

  /** `type`: 0 a visitor's call, 1 the door was watched. */
  submitVideoDuration(to: Receiver, type: number, tid: string, videoTime: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_SUBMIT_LOOK_OUTSIDE, to, () =>
      GENERAL_LOCK_API.GENERAL_LOCK_SUBMIT_VIDEO_DURATION({ type, tid, videoTime }),
    );
  }

  // Watching the door

  reqRemoteVideoLook(to: Receiver, card: Card) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REQ_REMOTE_LOOK, to, () =>
      doorMonitoring.requestLook(card),
    );
  }

  /** The same for the web page: gives the code of a failure as a text, and reports only a sleeping lock. */
  async getRemoteVideoTask(
    to: Receiver,
    card: Card,
  ): Promise<doorMonitoring.Look | string | undefined> {
    try {
      return await doorMonitoring.requestLook(card);
    } catch (failure) {
      if (!(failure instanceof KeepAliveRefusal)) {
        return String((failure instanceof BaseException && failure.code) || '');
      }
      this.fail(failure.type, failure, to);
      return undefined;
    }
  }

  /** Reports a `LookStatus`, or nothing while the lock has not answered. */
  getRemoteVideoLookStatus(to: Receiver, card: Card, tid: string) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_LOOK_STATUS, to, () =>
      doorMonitoring.getLookStatus(card, tid),
    );
  }

  closeRemoteVideoLook(to: Receiver, tid: string) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_CLOSE_REMOTE_LOOK, to, () =>
      doorMonitoring.closeLook(tid),
    );
  }

  callCloseRemoteVideoLookApi(to: Receiver, params: PageParams) {
    return this.report(DomainType.LOCAL_MANAGER_CLOSE_REMOTE_LOOK, to, () =>
      GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_CMD_BY_PARAMS(params),
    );
  }

  /** `command`: one of the two for the lock's light in `REMOTE_LOOK_OUTSIDE_CMD`. */
  toggleFillLight(to: Receiver, tid: string, command: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REMOTE_LOOK_TOGGLE_FILL_LIGHT, to, () =>
      doorMonitoring.commandLook(tid, command),
    );
  }

  /** Whether the door could be seen. A user who changed their mind gives nothing to tell. */
  async submitRemoteVideoLookOPTResult(to: Receiver, tid: string, result: number = CANCEL) {
    if (result !== CANCEL) {
      await this.report(DomainType.GENERAL_LOCK_LOCAL_REMOTE_LOOK_OPT_LIST_RESULT, to, () =>
        GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT({ tid, result }),
      );
    }
  }

  // Temporary passwords. `password` is the user's own on the lock, `start` is "yyyy-MM-dd hh:mm", `index`
  // that of a period in `pickerData`.

  generateOTPPwd(
    to: Receiver,
    card: Card,
    password: string,
    start: string,
    index: number,
    oneTime: OneTime,
  ) {
    return this.report(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, to, () =>
      tempPasswords.generateOTPPwd(card, password, { start, index, oneTime }),
    );
  }

  /** The whole password of a row. With the wrong password it is another one, not a failure. */
  openCompletePassword(to: Receiver, row: TempPwdRow, password: string, card: Card) {
    return this.report(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, to, () =>
      tempPasswords.openCompletePassword(row, password, card),
    );
  }

  h5GenerateOTPPwd(
    to: Receiver,
    card: Card,
    password: string,
    start: string,
    index: number,
    oneTime: OneTime,
  ) {
    return this.report(DomainType.LOCAL_MANAGER_LOCK_OTP_PWD, to, () =>
      tempPasswords.generateForPage(card, password, { start, index, oneTime }),
    );
  }

  h5OpenCompletePassword(to: Receiver, recipe: tempPasswords.PageRecipe, card: Card) {
    return this.report(DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD, to, () =>
      tempPasswords.completeForPage(recipe, card),
    );
  }

  h5GetRevokePasswordSign(to: Receiver, encPwd: string) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_REVOKE_PASSWORD_SIGN, to, () =>
      tempPasswords.signRevocation(encPwd),
    );
  }

  // For the platform's web pages

  readonly shareToSystem = webPages.shareToSystem;
  readonly getSignData = webPages.getSignData;
  readonly verifyServerSign = webPages.verifyServerSign;
  readonly SSLRequest = webPages.SSLRequest;
}
