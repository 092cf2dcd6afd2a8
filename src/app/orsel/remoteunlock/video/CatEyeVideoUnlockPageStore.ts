import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { identity } from '@orsel/foundation/constants/identity';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { noteKeyUse } from '@orsel/framework/lock/reportKeyUse';
import { Poll } from '@orsel/framework/Poll';
import { inChinese } from '@orsel/i18n/inChinese';
import type { PendingUnlock } from '@orsel/lockfamilies/tolvin/remoteUnlock';
import { action, actionBound, observable, observableRef, when } from 'mobx';
import { SelfClosing } from '../AutoClose';
import { isOver, TAKEN, type VisitOutcome } from '../outcomes';
import { leaveVisit } from '../visit/leaveVisit';
import { type Caller, callerOf } from '../visit/Visitor';
import { LettingIn } from './DoorUnlocker';
import { breakdowns, DoorVideoStore, type Ending, TIME_TO_READ } from './DoorVideoStore';
import { keepPicture } from './uploadVisitSnapshot';
import type { Breakdown } from './VideoLink';

const FAILED = '视频对讲失败';

export interface CallParams {
  lockInfo: CardDeviceInfoModel;
  remoteTask: PendingUnlock;
}

/** Somebody has rung and wants to talk. The user sees them before answering. */
export class CatEyeVideoUnlockPageStore extends DoorVideoStore {
  readonly name = 'CatEyeVideoUnlockPageStore';
  private readonly rangAt = Date.now();
  @observable accessor isAnswered = false;
  /** The user wants to answer without being heard, and without hearing. */
  @observable accessor isSilent = false;
  readonly door: LettingIn;
  readonly closing = new SelfClosing(this);
  protected readonly purpose = '视频对讲';

  protected readonly record: { readonly type: number; readonly tid: string };
  private readonly visitor: Caller;
  private readonly task: PendingUnlock;
  /** The cloud knows that this user talks to the visitor. */
  private hasAnswered = false;
  /** The user wants to end the call, whether or not the cloud hears of it. */
  @observable private accessor hasHungUp = false;
  /** On its way, or taken. The lock may hear of it before the app does, and hangs up. */
  @observableRef private accessor refusal: Operation<boolean> | undefined;

  private readonly visit = new Poll<VisitOutcome>(this, {
    ask: () => this.visitor.outcome(this.hasAnswered),
    take: (outcome) => this.hear(outcome),
    gap: 2000,
  });

  constructor({ lockInfo, remoteTask }: CallParams) {
    super(lockInfo);
    this.task = remoteTask;
    this.record = { type: 0, tid: remoteTask.tid };
    this.visitor = callerOf(remoteTask, lockInfo);
    this.door = new LettingIn(this, {
      card: lockInfo,
      visitor: this.visitor,
      onSent: () => this.visit.start(),
    });
  }

  get isInCall(): boolean {
    return this.isAnswered && !this.hasHungUp && !this.ending;
  }

  protected override get givesWay(): boolean {
    return super.givesWay || isOver(this.door.state);
  }

  protected override begin(): void {
    const { voiceNetToken: token, channelName: name = '' } = this.task;
    this.link.begin({ token, name });
    this.visit.start();
  }

  @actionBound toggleSilent(): void {
    this.isSilent = !this.isSilent;
  }

  @actionBound async answer(): Promise<void> {
    if (!this.task.channelName) {
      this.conclude({ title: FAILED, reason: '内部错误' });
      return;
    }
    this.talk(true);
    await this.request(this.visitor.take(), {
      take: (code) => {
        this.hasAnswered = code === 0;
        if (code !== 0) {
          const isProcessed = code === errorCodes.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED;
          const reason = isProcessed ? TAKEN : undefined;
          this.conclude({ title: FAILED, reason });
        }
      },
      onFailure: () => this.talk(false),
    });
  }

  private talk(isAnswered: boolean) {
    this.isAnswered = isAnswered;
    this.link.setMicrophone(isAnswered && !this.isSilent);
    this.link.setSound(isAnswered && !this.isSilent);
    if (isAnswered) {
      // A refusal may have failed before.
      this.hasHungUp = false;
      this.time.start();
    } else {
      this.time.forget();
    }
  }

  /** Refuses the visitor, whether or not the user has talked to them. */
  @actionBound async hangUp(): Promise<void> {
    if (this.closing.timeLeft !== undefined) {
      // There is nobody left to refuse.
      this.pageView.goBack();
      return;
    }
    const isMeant = await askWhether(this.pageView, {
      headerTitle: '温馨提示',
      content: '挂断远程呼叫请求确认？',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: inChinese.confirm,
    });
    if (isMeant && !this.ending && !this.hasEnded) {
      await this.refuse();
    }
  }

  /** Nobody is heard any more at once. Where the refusal doesn't get through, the user can repeat it or go. */
  @action private async refuse() {
    this.hasHungUp = true;
    this.link.silence();
    this.visit.stop();
    const refusal = this.refusal ?? this.visitor.refuse();
    this.refusal = refusal;
    await this.order(refusal, {
      done: (isTaken) => {
        if (!isTaken) {
          // They may have let the visitor in themselves, and then hear of that.
          return this.door.state === 'answering' ? undefined : TAKEN;
        }
        // On this screen it is the last word.
        return this.hasEnded ? this.refused : undefined;
      },
    });
    const { data: isRefused } = await refusal;
    if (isRefused && !this.hasEnded) {
      this.tellRefused();
    } else if (!this.hasEnded) {
      this.goOnAfterAll();
    }
  }

  @action private goOnAfterAll() {
    this.refusal = undefined;
    if (!this.ending && !this.door.hasOutcome) {
      this.visit.start();
    }
  }

  private get refused(): string {
    return `已拒绝门锁 ${this.card.name} 的视频对讲请求`;
  }

  private tellRefused() {
    this.sayGoodbye('提示', this.refused);
  }

  protected override sayGoodbye(headerTitle: string, content: string): void {
    this.visit.stop();
    this.door.dropQuestions();
    super.sayGoodbye(headerTitle, content);
  }

  protected override takesBackKey(): boolean {
    if (this.isInCall) {
      this.hangUp();
    }
    return this.isInCall;
  }

  protected override onPicture(): void {
    const { imageUrl } = this.task;
    if (imageUrl) {
      keepPicture(this, this.link, imageUrl);
    }
  }

  protected override onBroken(what: Breakdown): void {
    const reason = what === 'picture' ? '门锁视频通讯超时' : breakdowns[what];
    // A lock that is opening may hang up first. What became of the visitor stays on the screen.
    const waiting = when(
      () => this.door.state !== 'answering' && !this.refusal,
      () => {
        if (!isOver(this.door.state)) {
          this.conclude({ title: FAILED, reason });
        }
      },
    );
    this.untilUnmount(waiting);
  }

  protected override conclude(ending: Ending): void {
    this.visit.stop();
    this.door.dropQuestions();
    super.conclude(ending);
  }

  private hear(outcome: VisitOutcome) {
    const { state, news } = outcome;
    if (state === 'mistyped') {
      this.door.hearMistyped();
    }
    if (!isOver(state)) {
      return;
    }
    this.visit.stop();
    this.door.hasOutcome = true;
    noteKeyUse(this.card, identity.USER_ACTION.ACTION_KEY_FEATURE_REMOTE_UNLOCK);
    if (news) {
      leaveVisit(this, this.card, outcome, this.rangAt);
    } else if (state === 'refused') {
      this.tellRefused();
    } else {
      this.door.state = state;
      this.door.dropQuestions();
      this.closing.begin(TIME_TO_READ);
    }
  }
}
