import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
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
import { fetchVisitor, startTimeLimit, type Visitor } from '../visit/Visitor';

export interface VisitorParams {
  lockInfo: CardDeviceInfoModel;
  visitor: Visitor;
}

const { General } = locks.LOCK_ARCHITECTURE_TYPE;

const CLOSE_DELAY_S = 6;
const TOO_MANY_RINGS = 3;
/** After this time without a response from the cloud, several people may have rung. */
const MAX_UNCONFIRMED_MS = 10_000;

/**
 * After a failure, the back key is disabled, so that the user doesn't overlook the message. The screen then
 * closes by itself.
 */
const statesWithoutBackKey: ReadonlySet<VisitState> = new Set([
  'failed',
  'timedOut',
  'wrongPassword',
]);

/** A ring at the door, and what is known about this user's answer. The next ring gets a new object. */
interface Ring {
  readonly visitor: Visitor;
  /**
   * - "uncertain": sending has failed, but the cloud may have received the answer.
   * - "replaced": somebody has rung again, and the door hasn't opened for this ring.
   * - "settled": the outcome is known.
   */
  answer: 'none' | 'accepted' | 'uncertain' | 'replaced' | 'settled';
}

/**
 * Opens the door for a visitor or refuses them, and shows the outcome.
 *
 * A typed password belongs to one ring. At a D1 lock, it is sent again for the next ring only if the cloud
 * reports that the door hasn't opened for the previous one, and if the user could see every ring in between.
 */
export class CatEyePhotoUnlockPageStore extends BasePageStore {
  readonly name = 'CatEyePhotoUnlockPageStore';
  readonly card: CardDeviceInfoModel;
  @observable accessor state: VisitState = 'waiting';

  @observableRef private accessor ring: Ring;
  /**
   * False after the app was in the background, until the cloud confirms that this visitor is waiting for an
   * answer. Somebody else may have rung in the meantime.
   */
  @observable private accessor isVisitorConfirmed = true;
  /** Start of the last request with the result that nobody has rung again. */
  private confirmedAt = Date.now();
  private readonly signInId = currentSignInId();
  /** The last password that the user has typed. */
  private password = '';
  /** When the screen was opened, shortly after the ring. */
  private readonly rangAt = Date.now();
  private ringCount = 1;
  private readonly autoClose = new AutoClose(this);
  /**
   * Discards a notification that the user has tapped. Otherwise, the home screen would handle it after this
   * screen has closed.
   */
  private discardTappedNotice = () => {};

  readonly outcomePoll = new Poll<VisitOutcome>(this, {
    fetch: () => this.fetchOutcome(),
    onSuccess: (outcome) => this.handleOutcome(outcome),
    intervalMs: 2000,
  });

  constructor({ lockInfo, visitor }: VisitorParams) {
    super();
    this.card = lockInfo;
    this.ring = { visitor, answer: 'none' };
  }

  get visitor(): Visitor {
    return this.ring.visitor;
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
      onNextVisitor: async (next) => {
        if (this.ring.answer !== 'settled' && this.canShowNextRing) {
          // The screen must not close before it has switched to the next visitor.
          this.autoClose.cancel();
          // Finds out if the next ring has replaced the current one, or if the door has opened in between.
          this.outcomePoll.stop();
          await this.fetchOutcome();
        }
        this.switchTo(next);
      },
    });
    this.addCleanup(() => {
      const { answer } = this.ring;
      if (answer === 'uncertain' || (answer !== 'settled' && !this.isUndecided)) {
        // In all other states, the user has been told that the door hasn't opened.
        const onlyIfOpened = this.state !== 'answering';
        showOutcomeAfterLeaving(this.visitor, this.card, { onlyIfOpened });
      }
    });
  }

  override onAppStateChanged(): void {
    if (this.appCurrentState !== 'background') {
      return;
    }
    this.isVisitorConfirmed = false;
    if (this.ring.answer === 'settled' || this.state === 'answering') {
      return;
    }
    if (this.state === 'failed') {
      // Restarts the countdown. It begins when the user returns, and leaves time to check whether the visitor
      // is still waiting.
      this.autoClose.start(CLOSE_DELAY_S);
    }
    // The response to the current request would be outdated when the user returns. `stop` drops it, and
    // `start` sends the next request on return.
    this.outcomePoll.stop();
    this.outcomePoll.start();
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
      this.password = password;
      this.letIn();
    }
  }

  /** Closes the screen without waiting for the response. */
  @actionBound async refuse(): Promise<void> {
    this.outcomePoll.stop();
    // Otherwise, a notification that the user has tapped would open this visitor's screen again.
    this.discardTappedNotice();
    const refusal = this.visitor.refuse();
    this.pageView.goBack();
    const { failure } = await refusal;
    if (failure) {
      this.showFailureToSameUser(failure);
    }
  }

  /**
   * For failures that may arrive after the screen has closed. An expired session would otherwise sign out the
   * next user of the phone.
   */
  private showFailureToSameUser(failure: BaseException) {
    if (currentSignInId() === this.signInId) {
      showFailure(this.pageView, failure);
    }
  }

  private async fetchOutcome(): Operation<VisitOutcome> {
    const { ring } = this;
    const start = Date.now();
    const outcome = await ring.visitor.fetchOutcome(ring.answer !== 'none');
    if (outcome.data?.state === 'replaced') {
      ring.answer = 'replaced';
    } else if (outcome.data) {
      this.confirmedAt = start;
    }
    return outcome;
  }

  /** Continues after the screen has closed: the user may leave once the password is typed. */
  @action private async letIn() {
    const { ring } = this;
    this.outcomePoll.stop();
    this.state = 'answering';
    const failure = await this.sendPassword();
    if (ring !== this.ring) {
      // The visitor has rung again, and the new ring gets its own answer.
      return;
    }
    if (failure) {
      ring.answer = 'uncertain';
      this.showFailureToSameUser(failure);
      this.startClosing('failed');
    }
    if (!this.isUnmounted) {
      this.outcomePoll.start();
    }
  }

  /** Checks the state of the visit first, as the cloud requires. Resolves to the failure, if any. */
  private async sendPassword(): Promise<BaseException | undefined> {
    const { ring, password } = this;
    const isInTime = startTimeLimit();
    // If `fetchOutcome` succeeds, but too late to send the password, the user sees an unspecific error.
    const { data: outcome, failure = new BaseException() } = await this.fetchOutcome();
    if (outcome && isVisitOver(outcome.state)) {
      return undefined;
    }
    if (!isInTime()) {
      return failure;
    }
    let willRetry = false;
    const answer = await ring.visitor.openDoor(password, (isNextRing) => {
      // A password is only sent for the current ring. `outcomePoll` finds the next one for `switchTo`.
      willRetry = isNextRing && this.canShowNextRing;
      return !isNextRing;
    });
    ring.answer = answer.data ? 'accepted' : 'none';
    return willRetry ? undefined : answer.failure;
  }

  private handleOutcome(outcome: VisitOutcome) {
    const { state, homeMessage } = outcome;
    if (state === 'replaced') {
      this.fetchRepeatedRing();
    } else if (isVisitOver(state)) {
      this.outcomePoll.stop();
      this.ring.answer = 'settled';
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
      // If the answer may be lost, the user can send it again.
      this.state = this.ring.answer === 'uncertain' && state === 'answering' ? 'waiting' : state;
      this.isVisitorConfirmed ||= this.isUndecided;
      if (state === 'retryPassword') {
        this.ring.answer = 'none';
      }
    }
  }

  @action private startClosing(state: VisitState) {
    this.state = state;
    this.pageView.hidenPwdView();
    this.autoClose.start(CLOSE_DELAY_S);
  }

  private fetchRepeatedRing() {
    const onSuccess = (next: Visitor | null) =>
      next ? this.switchTo(next) : this.pageView.goBack();
    this.request(fetchVisitor(this.card), { onSuccess, isBackground: true });
  }

  /**
   * False if somebody else may have rung while the user couldn't see it. Only D1 locks accept another ring
   * before the first one has been answered.
   */
  private get canShowNextRing(): boolean {
    const isRecent = Date.now() - this.confirmedAt < MAX_UNCONFIRMED_MS;
    return this.card.D1Lock && this.isVisitorConfirmed && isRecent && !this.isUnmounted;
  }

  /**
   * Called when somebody has rung again. If the door hasn't opened for the previous ring, this is usually the
   * same visitor. The screen then stays open, with the keypad and a password that the user has already typed.
   */
  @action private switchTo(next: Visitor) {
    if (this.isUnmounted || next.tid === this.visitor.tid) {
      return;
    }
    if (this.ring.answer !== 'replaced' || !this.canShowNextRing) {
      openVisitorPage(this, this.card, next);
      return;
    }
    this.ring = { visitor: next, answer: 'none' };
    this.ringCount += 1;
    if (this.ringCount >= TOO_MANY_RINGS) {
      this.pageView.showWarnPopup({
        headerTitle: '温馨提示',
        content: '为确保远程开锁，请通知来访人员按门铃后稍等10s，请勿密集连续按门铃。',
        confirmBtnTxt: '好的',
      });
    }
    // Drops a pending response about the previous ring.
    this.outcomePoll.stop();
    if (this.state === 'answering') {
      this.letIn();
    } else {
      this.state = 'waiting';
      this.autoClose.cancel();
      this.outcomePoll.start();
    }
  }
}
