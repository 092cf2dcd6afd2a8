import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showFailure } from '@orsel/framework/failures/showFailure';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { reportKeyUse } from '@orsel/framework/lock/reportKeyUse';
import { Poll } from '@orsel/framework/Poll';
import { action, actionBound, observable, observableRef } from 'mobx';
import { AutoClose } from '../AutoClose';
import { isVisitOver, type VisitOutcome, type VisitState } from '../outcomes';
import { followNextRing } from '../visit/followNextRing';
import { leaveVisit } from '../visit/leaveVisit';
import { openVisitorPage } from '../visit/openVisitorPage';
import { showOutcomeAfterLeaving } from '../visit/showOutcomeAfterLeaving';
import { fetchVisitor, type Visitor } from '../visit/Visitor';

export interface VisitorParams {
  lockInfo: CardDeviceInfoModel;
  visitor: Visitor;
}

const { General } = locks.LOCK_ARCHITECTURE_TYPE;

/** In seconds: what came of the request can be read for so long. */
const CLOSE_DELAY_S = 6;
const TOO_MANY_RINGS = 3;
/** In milliseconds, from the password on. No network takes longer, only a pocket, in which time limits stand still. */
const MAX_ANSWER_DELAY_MS = 15_000;

/** The screen then closes by itself, and the back key is for whatever lies under it. */
const withoutBackKey: ReadonlySet<VisitState> = new Set(['failed', 'timedOut', 'wrongPassword']);

/** Lets a visitor in or refuses them, and tells what comes of it. */
export class CatEyePhotoUnlockPageStore extends BasePageStore {
  readonly name = 'CatEyePhotoUnlockPageStore';
  readonly card: CardDeviceInfoModel;
  @observableRef accessor visitor: Visitor;
  @observable accessor state: VisitState = 'waiting';

  /** Since the app is in front, the cloud has told that it is still this visitor who waits. */
  @observable private accessor isVisitorConfirmed = true;
  /** The cloud has this user's answer, as far as the phone can tell. */
  private hasAnswered = false;
  /** Nobody knows whether it has arrived. Where the cloud still waits for one, it can be given again. */
  private isAnswerUncertain = false;
  /** What has become of the visitor is known, whoever has seen to them. */
  private hasOutcome = false;
  private password = '';
  private readonly rangAt = Date.now();
  private rings = 1;
  private readonly autoClose = new AutoClose(this);
  private discardTappedRing = () => {};

  readonly outcomePoll = new Poll<VisitOutcome>(this, {
    fetch: () => this.visitor.outcome(this.hasAnswered),
    onSuccess: (outcome) => this.handleOutcome(outcome),
    intervalMs: 2000,
  });

  constructor({ lockInfo, visitor }: VisitorParams) {
    super();
    this.card = lockInfo;
    this.visitor = visitor;
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const { D1Lock, architectureType } = this.card;
    if (D1Lock || architectureType === General) {
      this.preventScreenCapture();
    }
    this.addBackKeyListener(() => withoutBackKey.has(this.state));
    this.outcomePoll.start();
    this.discardTappedRing = followNextRing(this, this.card, {
      canBeReplaced: () => isVisitOver(this.state),
      tid: () => this.visitor.tid,
      onNextVisitor: (next) => {
        if (
          this.card.D1Lock &&
          (this.password || this.isVisitorConfirmed) &&
          !isVisitOver(this.state)
        ) {
          // They have rung again. An open keypad stays, and a password typed before lets them in.
          this.handleNextVisitor(next);
        } else {
          openVisitorPage(this, this.card, next);
        }
      },
    });
    this.untilUnmount(() => {
      if (this.state === 'answering' && !this.hasOutcome) {
        showOutcomeAfterLeaving(this.visitor, this.card);
      }
    });
  }

  /** Who rings while the phone is in the pocket is not to be answered in place of this visitor. */
  override onAppStateChanged(): void {
    if (this.appCurrentState !== 'background') {
      return;
    }
    this.password = '';
    this.isVisitorConfirmed = false;
    const mayStillWait = this.state === 'failed' && !this.hasOutcome;
    if (mayStillWait) {
      // The countdown begins again on return, so that the cloud can be asked first.
      this.autoClose.start(CLOSE_DELAY_S);
    }
    if (mayStillWait || this.isUndecided) {
      // The answer to a question under way would be old by the user's return.
      this.outcomePoll.stop();
      this.outcomePoll.start();
    }
  }

  private get isUndecided(): boolean {
    return this.state === 'waiting' || this.state === 'retryPassword';
  }

  get canAnswer(): boolean {
    return this.isVisitorConfirmed && this.isUndecided;
  }

  /** In seconds, from the second on in which the end can be seen coming. */
  get timeLeft(): number | undefined {
    const { timeLeft } = this.autoClose;
    return timeLeft === CLOSE_DELAY_S ? undefined : timeLeft;
  }

  @actionBound async open(): Promise<void> {
    const password = await promptForLockPassword(this, this.card, {
      isStillNeeded: () => this.isUndecided,
    });
    if (password && this.isUndecided) {
      this.letIn(password);
    }
  }

  /** The screen closes at once, whatever comes of it. */
  @actionBound async refuse(): Promise<void> {
    this.outcomePoll.stop();
    // Who has tapped meant this visitor.
    this.discardTappedRing();
    const refusal = this.visitor.refuse();
    this.pageView.goBack();
    this.showFailureAfterLeaving(await refusal);
  }

  /**
   * The cloud wants to be asked first how it stands with the visitor. Neither waits for anybody to see the
   * screen: who has typed the password may have left. But no door opens long after that, nor for somebody who
   * may have rung meanwhile.
   */
  @action private async letIn(password: string) {
    const { visitor } = this;
    const latest = Date.now() + MAX_ANSWER_DELAY_MS;
    this.outcomePoll.stop();
    this.password = password;
    this.state = 'answering';
    const { data: outcome, failure = new BaseException() } = await visitor.outcome(
      this.hasAnswered,
    );
    if (visitor !== this.visitor) {
      // They have rung again, and are let in by that.
      return;
    }
    if (!outcome || !isVisitOver(outcome.state)) {
      const isSafe = Date.now() <= latest && (outcome || this.isVisitorConfirmed);
      await this.answer(isSafe ? visitor.open(password) : Promise.resolve({ failure }));
    }
    if (!this.isUnmounted && visitor === this.visitor) {
      this.outcomePoll.start();
    }
  }

  private async answer(answer: Operation<boolean>) {
    const { visitor } = this;
    await this.request(answer, {
      onSuccess: (isTaken) => {
        this.hasAnswered = isTaken;
        this.isAnswerUncertain = false;
      },
      onFailure: () => {
        if (visitor !== this.visitor) {
          // They have rung again, and the new request has an answer of its own.
          return;
        }
        this.hasAnswered = true;
        this.isAnswerUncertain = true;
        this.end('failed');
      },
    });
    this.showFailureAfterLeaving(await answer);
  }

  private showFailureAfterLeaving({ failure }: Outcome<boolean>) {
    if (failure && this.isUnmounted) {
      showFailure(this.pageView, failure);
    }
  }

  private handleOutcome(outcome: VisitOutcome) {
    const { state, notice } = outcome;
    if (state === 'replaced') {
      this.fetchNextVisitor();
    } else if (isVisitOver(state)) {
      this.outcomePoll.stop();
      this.hasOutcome = true;
      if (!this.card.D1Lock) {
        reportKeyUse(this.card, identity.USER_ACTION.ACTION_KEY_FEATURE_REMOTE_UNLOCK);
      }
      if (notice) {
        leaveVisit(this, this.card, outcome, this.rangAt);
      } else {
        this.end(state);
      }
    } else {
      this.autoClose.cancel();
      this.isVisitorConfirmed = true;
      this.state = this.isAnswerUncertain && state === 'answering' ? 'waiting' : state;
      this.hasAnswered &&= state !== 'retryPassword';
    }
  }

  private end(state: VisitState) {
    this.state = state;
    this.pageView.hidenPwdView();
    this.autoClose.start(CLOSE_DELAY_S);
  }

  /** Only D1 locks let a visitor ring again while the first request stands. */
  private fetchNextVisitor() {
    if (this.card.D1Lock && !isVisitOver(this.state)) {
      const onSuccess = (next: Visitor | null) => {
        if (!next) {
          this.pageView.goBack();
        } else if (next.tid !== this.visitor.tid) {
          this.handleNextVisitor(next);
        }
      };
      this.request(fetchVisitor(this.card), { onSuccess, isUserInitiated: false });
    }
  }

  private handleNextVisitor(next: Visitor) {
    this.visitor = next;
    this.hasAnswered = false;
    this.isAnswerUncertain = false;
    this.rings += 1;
    if (this.rings >= TOO_MANY_RINGS) {
      this.pageView.showWarnPopup({
        headerTitle: '温馨提示',
        content: '为确保远程开锁，请通知来访人员按门铃后稍等10s，请勿密集连续按门铃。',
        confirmBtnTxt: '好的',
      });
    }
    // Whoever was let in a moment ago is let in again.
    if (this.password) {
      this.letIn(this.password);
    }
  }
}
