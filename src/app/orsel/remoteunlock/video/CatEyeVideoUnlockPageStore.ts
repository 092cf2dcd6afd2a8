import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { identity } from '@orsel/foundation/constants/identity';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { recordPhoneKeyUse } from '@orsel/framework/lock/recordPhoneKeyUse';
import { Poll } from '@orsel/framework/Poll';
import { inChinese } from '@orsel/i18n/inChinese';
import type { PendingUnlock } from '@orsel/lockfamilies/tolvin/remoteUnlock';
import { action, actionBound, observable, observableRef, when } from 'mobx';
import { AutoClose } from '../AutoClose';
import { ANSWERED_BY_OTHER_TEXT, isVisitOver, type VisitOutcome } from '../outcomes';
import { leaveVisit } from '../visit/leaveVisit';
import { type Caller, callerOf } from '../visit/Visitor';
import { DoorUnlocker } from './DoorUnlocker';
import {
  DoorVideoStore,
  type Ending,
  VIDEO_CLOSE_DELAY_S,
  videoFailureTexts,
} from './DoorVideoStore';
import { uploadVisitSnapshot } from './uploadVisitSnapshot';
import type { VideoFailure } from './VideoLink';

const FAILED = '视频对讲失败';

export interface CallParams {
  lockInfo: CardDeviceInfoModel;
  /** The visitor's request to open the door. */
  remoteTask: PendingUnlock;
}

/** Video call from a visitor. The user sees the visitor before answering. */
export class CatEyeVideoUnlockPageStore extends DoorVideoStore {
  readonly name = 'CatEyeVideoUnlockPageStore';
  private readonly rangAt = Date.now();
  @observable accessor isAnswered = false;
  /** True if the user wants to answer with microphone and speaker off. */
  @observable accessor isMuted = false;
  readonly unlocker: DoorUnlocker;
  readonly autoClose = new AutoClose(this);
  protected readonly purpose = '视频对讲';

  /** Type 0 is a visitor's call. */
  protected readonly record: { readonly type: number; readonly tid: string };
  private readonly visitor: Caller;
  private readonly task: PendingUnlock;
  private isAnswerAccepted = false;
  @observable private accessor hasHungUp = false;
  /** The pending or accepted refusal. Undefined after a failed one. */
  @observableRef private accessor refusal: Operation<boolean> | undefined;

  private readonly outcomePoll = new Poll<VisitOutcome>(this, {
    fetch: () => this.visitor.fetchOutcome(this.isAnswerAccepted),
    onSuccess: (outcome) => this.handleOutcome(outcome),
    intervalMs: 2000,
  });

  constructor({ lockInfo, remoteTask }: CallParams) {
    super(lockInfo);
    this.task = remoteTask;
    this.record = { type: 0, tid: remoteTask.tid };
    this.visitor = callerOf(remoteTask, lockInfo);
    this.unlocker = new DoorUnlocker(this, {
      card: lockInfo,
      visitor: this.visitor,
      onResponse: () => this.outcomePoll.start(),
    });
  }

  get isInCall(): boolean {
    return this.isAnswered && !this.hasHungUp && !this.ending;
  }

  protected override get canBeReplaced(): boolean {
    return super.canBeReplaced || isVisitOver(this.unlocker.state);
  }

  protected override begin(): void {
    const { voiceNetToken: token, channelName: name = '' } = this.task;
    this.link.begin({ token, name });
    this.outcomePoll.start();
  }

  @actionBound toggleMuted(): void {
    this.isMuted = !this.isMuted;
  }

  @actionBound async answer(): Promise<void> {
    if (!this.task.channelName) {
      this.endVideo({ title: FAILED, reason: '内部错误' });
      return;
    }
    this.setAnswered(true);
    await this.request(this.visitor.answerCall(), {
      onSuccess: (code) => {
        this.isAnswerAccepted = code === 0;
        if (code !== 0) {
          const isProcessed = code === errorCodes.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED;
          const reason = isProcessed ? ANSWERED_BY_OTHER_TEXT : undefined;
          this.endVideo({ title: FAILED, reason });
        }
      },
      onFailure: () => this.setAnswered(false),
    });
  }

  private setAnswered(isAnswered: boolean) {
    this.isAnswered = isAnswered;
    this.link.setMicrophone(isAnswered && !this.isMuted);
    this.link.setSound(isAnswered && !this.isMuted);
    if (isAnswered) {
      // After a failed refusal, the user can still take the call.
      this.hasHungUp = false;
      this.callTimer.start();
    } else {
      this.callTimer.reset();
    }
  }

  /** Refuses the visitor, before or during the call. */
  @actionBound async hangUp(): Promise<void> {
    if (this.autoClose.timeLeft !== undefined) {
      // The visit is over, and the screen is about to close.
      this.pageView.goBack();
      return;
    }
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: '温馨提示',
      content: '挂断远程呼叫请求确认？',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: inChinese.confirm,
    });
    if (isConfirmed && !this.ending && !this.isUnmounted) {
      await this.refuse();
    }
  }

  @action private async refuse() {
    this.hasHungUp = true;
    this.unlocker.cancel();
    this.link.silence();
    this.outcomePoll.stop();
    const refusal = this.refusal ?? this.visitor.refuse();
    this.refusal = refusal;
    await this.submitChange(refusal, {
      messageIfUserLeft: (isAccepted) => {
        if (!isAccepted) {
          // The cloud also rejects the refusal if this user has just unlocked the door. The screen then shows
          // the result of unlocking.
          return this.unlocker.state === 'answering' ? undefined : ANSWERED_BY_OTHER_TEXT;
        }
        // If the screen is still open, `showRefused` shows this text.
        return this.isUnmounted ? this.refusedText : undefined;
      },
    });
    const { data: isRefused } = await refusal;
    if (isRefused && !this.isUnmounted) {
      this.showRefused();
    } else if (!this.isUnmounted) {
      this.handleFailedRefusal();
    }
  }

  @action private handleFailedRefusal() {
    this.refusal = undefined;
    if (!this.ending && !this.unlocker.hasOutcome) {
      this.outcomePoll.start();
    }
  }

  private get refusedText(): string {
    return `已拒绝门锁 ${this.card.name} 的视频对讲请求`;
  }

  private showRefused() {
    this.showMessageAndGoBack('提示', this.refusedText);
  }

  protected override showMessageAndGoBack(headerTitle: string, content: string): void {
    this.outcomePoll.stop();
    this.unlocker.disable();
    super.showMessageAndGoBack(headerTitle, content);
  }

  protected override onBackKey(): boolean {
    if (this.isInCall) {
      this.hangUp();
    }
    return this.isInCall;
  }

  protected override onPicture(): void {
    const { imageUrl } = this.task;
    if (imageUrl) {
      uploadVisitSnapshot(this, this.link, imageUrl);
    }
  }

  protected override onVideoFailure(failure: VideoFailure): void {
    const reason = failure === 'picture' ? '门锁视频通讯超时' : videoFailureTexts[failure];
    // The lock may hang up before the result of the unlock command or the refusal arrives. That result is
    // shown instead of the video failure.
    const stopWaiting = when(
      () => this.unlocker.state !== 'answering' && !this.refusal,
      () => {
        if (!isVisitOver(this.unlocker.state)) {
          this.endVideo({ title: FAILED, reason });
        }
      },
    );
    this.addCleanup(stopWaiting);
  }

  protected override endVideo(ending: Ending): void {
    this.outcomePoll.stop();
    this.unlocker.disable();
    super.endVideo(ending);
  }

  private handleOutcome(outcome: VisitOutcome) {
    const { state, homeMessage } = outcome;
    if (state === 'retryPassword') {
      this.unlocker.handleWrongPassword();
    }
    if (!isVisitOver(state)) {
      return;
    }
    this.outcomePoll.stop();
    this.unlocker.hasOutcome = true;
    // The statistics count every finished visit, whatever its outcome.
    recordPhoneKeyUse(this.card, identity.USER_ACTION.ACTION_KEY_FEATURE_REMOTE_UNLOCK);
    if (homeMessage) {
      leaveVisit(this, this.card, outcome, this.rangAt);
    } else if (state === 'refused') {
      this.showRefused();
    } else {
      this.unlocker.state = state;
      this.unlocker.disable();
      this.autoClose.start(VIDEO_CLOSE_DELAY_S);
    }
  }
}
