import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showFailure } from '@orsel/framework/failures/showFailure';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { recordPhoneKeyUse } from '@orsel/framework/lock/recordPhoneKeyUse';
import { Poll } from '@orsel/framework/Poll';
import { action, actionBound, observable, observableRef } from 'mobx';
import { AutoClose } from '../AutoClose';
import { isVisitOver, type VisitOutcome, type VisitState } from '../outcomes';
import { leaveVisit } from '../visit/leaveVisit';
import { listenForNextVisitor } from '../visit/listenForNextVisitor';
import { openVisitorPage } from '../visit/openVisitorPage';
import { showOutcomeAfterLeaving } from '../visit/showOutcomeAfterLeaving';
import { fetchVisitor, type Visitor } from '../visit/Visitor';

export interface VisitorParams {
  lockInfo: CardDeviceInfoModel;
  visitor: Visitor;
}

const { General } = locks.LOCK_ARCHITECTURE_TYPE;

const CLOSE_DELAY_S = 6;
const TOO_MANY_RINGS = 3;
/**
 * Maximum time from typing the password to sending it. Only a suspended app takes longer, and the door must
 * not open when the app resumes.
 */
const MAX_ANSWER_DELAY_MS = 15_000;

/**
 * After a failure, the back key is disabled, so that the user doesn't overlook the message. The screen then
 * closes by itself.
 */
const statesWithoutBackKey: ReadonlySet<VisitState> = new Set([
  'failed',
  'timedOut',
  'wrongPassword',
]);

/** Opens the door for a visitor or refuses them, and shows the outcome. */
export class CatEyePhotoUnlockPageStore extends BasePageStore {
  readonly name = 'CatEyePhotoUnlockPageStore';
  readonly card: CardDeviceInfoModel;
  @observableRef accessor visitor: Visitor;
  @observable accessor state: VisitState = 'waiting';

  /**
   * False after the app was in the background, until the cloud confirms that this visitor is still waiting.
   */
  @observable private accessor isVisitorConfirmed = true;
  /** True if the cloud has accepted this user's answer, or may have: see `isAnswerUncertain`. */
  private hasAnswered = false;
  /** True if sending the answer has failed. The cloud may still have received it. */
  private isAnswerUncertain = false;
  private hasOutcome = false;
  private password = '';
  /** When the screen was opened, shortly after the ring. */
  private readonly rangAt = Date.now();
  private rings = 1;
  private readonly autoClose = new AutoClose(this);
  /**
   * Discards a notification that the user has tapped. Otherwise, the home screen would handle it after this
   * screen has closed.
   */
  private discardTappedNotice = () => {};

  readonly outcomePoll = new Poll<VisitOutcome>(this, {
    fetch: () => this.visitor.fetchOutcome(this.hasAnswered),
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
    this.addBackKeyListener(() => statesWithoutBackKey.has(this.state));
    this.outcomePoll.start();
    this.discardTappedNotice = listenForNextVisitor(this, this.card, {
      canBeReplaced: () => isVisitOver(this.state),
      tid: () => this.visitor.tid,
      onNextVisitor: (next) => {
        // At a D1 lock, usually the same visitor has rung again. This screen then stays open, with the keypad
        // and a password that the user has already typed.
        if (
          this.card.D1Lock &&
          // False after the app was in the background, because somebody else may have rung since.
          (this.password || this.isVisitorConfirmed) &&
          !isVisitOver(this.state)
        ) {
          this.handleRepeatedRing(next);
        } else {
          openVisitorPage(this, this.card, next);
        }
      },
    });
    this.addCleanup(() => {
      if (this.state === 'answering' && !this.hasOutcome) {
        showOutcomeAfterLeaving(this.visitor, this.card);
      }
    });
  }

  /** In the background, drops the password: another visitor may be waiting when the user returns. */
  override onAppStateChanged(): void {
    if (this.appCurrentState !== 'background') {
      return;
    }
    this.password = '';
    this.isVisitorConfirmed = false;
    const mayStillBeWaiting = this.state === 'failed' && !this.hasOutcome;
    if (mayStillBeWaiting) {
      // Restarts the countdown. It begins when the user returns, and leaves time to check whether the visitor
      // is still waiting.
      this.autoClose.start(CLOSE_DELAY_S);
    }
    if (mayStillBeWaiting || this.isUndecided) {
      // The response to the current request would be outdated when the user returns. `stop` drops it, and
      // `start` sends the next request on return.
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

  /** Seconds until the screen closes. The countdown appears after the first second. */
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

  /** Closes the screen without waiting for the response. */
  @actionBound async refuse(): Promise<void> {
    this.outcomePoll.stop();
    // Otherwise, a notification that the user has tapped would open this visitor's screen again.
    this.discardTappedNotice();
    const refusal = this.visitor.refuse();
    this.pageView.goBack();
    this.showFailureAfterLeaving(await refusal);
  }

  /**
   * Checks the state of the visit first, as the cloud requires. Continues after the screen has closed: the
   * user may leave once the password is typed.
   */
  @action private async letIn(password: string) {
    const { visitor } = this;
    const deadline = Date.now() + MAX_ANSWER_DELAY_MS;
    this.outcomePoll.stop();
    this.password = password;
    this.state = 'answering';
    // If `fetchOutcome` succeeds, but too late to send the password, the user sees an unspecific error.
    const { data: outcome, failure = new BaseException() } = await visitor.fetchOutcome(
      this.hasAnswered,
    );
    if (visitor !== this.visitor) {
      // The visitor has rung again, and `handleRepeatedRing` answers the new ring.
      return;
    }
    if (!outcome || !isVisitOver(outcome.state)) {
      // The answer fails without being sent if the password is too old, or if another visitor may be waiting
      // by now.
      const isSafe = Date.now() <= deadline && (outcome || this.isVisitorConfirmed);
      await this.handleAnswer(isSafe ? visitor.openDoor(password) : Promise.resolve({ failure }));
    }
    if (!this.isUnmounted && visitor === this.visitor) {
      this.outcomePoll.start();
    }
  }

  private async handleAnswer(answer: Operation<boolean>) {
    const { visitor } = this;
    await this.request(answer, {
      onSuccess: (isAccepted) => {
        this.hasAnswered = isAccepted;
        this.isAnswerUncertain = false;
      },
      onFailure: () => {
        if (visitor !== this.visitor) {
          // The visitor has rung again, and the new ring gets its own answer.
          return;
        }
        this.hasAnswered = true;
        this.isAnswerUncertain = true;
        this.startClosing('failed');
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
    const { state, homeMessage } = outcome;
    if (state === 'replaced') {
      this.fetchRepeatedRing();
    } else if (isVisitOver(state)) {
      this.outcomePoll.stop();
      this.hasOutcome = true;
      // The usage statistics don't include remote unlocking of D1 locks.
      if (!this.card.D1Lock) {
        recordPhoneKeyUse(this.card, identity.USER_ACTION.ACTION_KEY_FEATURE_REMOTE_UNLOCK);
      }
      if (homeMessage) {
        // The home screen shows this outcome.
        leaveVisit(this, this.card, outcome, this.rangAt);
      } else {
        this.startClosing(state);
      }
    } else {
      this.autoClose.cancel();
      this.isVisitorConfirmed = true;
      // If the answer may be lost, the user can send it again.
      this.state = this.isAnswerUncertain && state === 'answering' ? 'waiting' : state;
      // After a wrong password, the user has to answer again.
      this.hasAnswered &&= state !== 'retryPassword';
    }
  }

  private startClosing(state: VisitState) {
    this.state = state;
    this.pageView.hidenPwdView();
    this.autoClose.start(CLOSE_DELAY_S);
  }

  /** Only D1 locks accept another ring before the first one has been answered. */
  private fetchRepeatedRing() {
    if (this.card.D1Lock && !isVisitOver(this.state)) {
      const onSuccess = (next: Visitor | null) => {
        if (!next) {
          this.pageView.goBack();
        } else if (next.tid !== this.visitor.tid) {
          this.handleRepeatedRing(next);
        }
      };
      this.request(fetchVisitor(this.card), { onSuccess, isBackground: true });
    }
  }

  private handleRepeatedRing(next: Visitor) {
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
    // The user has already typed the password for this visitor.
    if (this.password) {
      this.letIn(this.password);
    }
  }
}
