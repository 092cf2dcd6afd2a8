import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellFailure } from '@orsel/framework/failures/showFailure';
import { askLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { noteKeyUse } from '@orsel/framework/lock/reportKeyUse';
import { Poll } from '@orsel/framework/Poll';
import { action, actionBound, observable, observableRef } from 'mobx';
import { SelfClosing } from '../AutoClose';
import { isOver, type VisitOutcome, type VisitState } from '../outcomes';
import { followNextRing } from '../visit/followNextRing';
import { leaveVisit } from '../visit/leaveVisit';
import { toVisitor } from '../visit/openVisitorPage';
import { tellOutcome } from '../visit/showOutcomeAfterLeaving';
import { type Visitor, visitorAt } from '../visit/Visitor';

export interface VisitorParams {
  lockInfo: CardDeviceInfoModel;
  visitor: Visitor;
}

const { General } = locks.LOCK_ARCHITECTURE_TYPE;

/** In seconds: what came of the request can be read for so long. */
const TIME_TO_READ = 6;
const TOO_MANY_RINGS = 3;
/** In milliseconds, from the password on. No network takes longer, only a pocket, in which time limits stand still. */
const LATEST = 15_000;

/** The screen then closes by itself, and the back key is for whatever lies under it. */
const withoutBackKey: ReadonlySet<VisitState> = new Set(['failed', 'tooLate', 'wrongPassword']);

/** Lets a visitor in or refuses them, and tells what comes of it. */
export class CatEyePhotoUnlockPageStore extends BasePageStore {
  readonly name = 'CatEyePhotoUnlockPageStore';
  readonly card: CardDeviceInfoModel;
  @observableRef accessor visitor: Visitor;
  @observable accessor state: VisitState = 'waiting';

  /** Since the app is in front, the cloud has told that it is still this visitor who waits. */
  @observable private accessor isCurrent = true;
  /** The cloud has this user's answer, as far as the phone can tell. */
  private hasAnswered = false;
  /** Nobody knows whether it has arrived. Where the cloud still waits for one, it can be given again. */
  private isInDoubt = false;
  /** What has become of the visitor is known, whoever has seen to them. */
  private hasOutcome = false;
  private password = '';
  private readonly rangAt = Date.now();
  private rings = 1;
  private readonly closing = new SelfClosing(this);
  private forgetTap = () => {};

  readonly visit = new Poll<VisitOutcome>(this, {
    ask: () => this.visitor.outcome(this.hasAnswered),
    take: (outcome) => this.hear(outcome),
    gap: 2000,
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
      this.forbidCapture();
    }
    this.addBackKeyListener(() => withoutBackKey.has(this.state));
    this.visit.start();
    this.forgetTap = followNextRing(this, this.card, {
      givesWay: () => isOver(this.state),
      tid: () => this.visitor.tid,
      lead: (next) => {
        if (this.card.D1Lock && (this.password || this.isCurrent) && !isOver(this.state)) {
          // They have rung again. An open keypad stays, and a password typed before lets them in.
          this.receive(next);
        } else {
          toVisitor(this, this.card, next);
        }
      },
    });
    this.untilUnmount(() => {
      if (this.state === 'answering' && !this.hasOutcome) {
        tellOutcome(this.visitor, this.card);
      }
    });
  }

  /** Who rings while the phone is in the pocket is not to be answered in place of this visitor. */
  override onAppStateChanged(): void {
    if (this.appCurrentState !== 'background') {
      return;
    }
    this.password = '';
    this.isCurrent = false;
    const mayStillWait = this.state === 'failed' && !this.hasOutcome;
    if (mayStillWait) {
      // The countdown begins again on return, so that the cloud can be asked first.
      this.closing.begin(TIME_TO_READ);
    }
    if (mayStillWait || this.isUndecided) {
      // The answer to a question under way would be old by the user's return.
      this.visit.stop();
      this.visit.start();
    }
  }

  private get isUndecided(): boolean {
    return this.state === 'waiting' || this.state === 'mistyped';
  }

  get canAnswer(): boolean {
    return this.isCurrent && this.isUndecided;
  }

  /** In seconds, from the second on in which the end can be seen coming. */
  get timeLeft(): number | undefined {
    const { timeLeft } = this.closing;
    return timeLeft === TIME_TO_READ ? undefined : timeLeft;
  }

  @actionBound async open(): Promise<void> {
    const password = await askLockPassword(this, this.card, {
      isWanted: () => this.isUndecided,
    });
    if (password && this.isUndecided) {
      this.letIn(password);
    }
  }

  /** The screen closes at once, whatever comes of it. */
  @actionBound async refuse(): Promise<void> {
    this.visit.stop();
    // Who has tapped meant this visitor.
    this.forgetTap();
    const refusal = this.visitor.refuse();
    this.pageView.goBack();
    this.tellWhoHasLeft(await refusal);
  }

  /**
   * The cloud wants to be asked first how it stands with the visitor. Neither waits for anybody to see the
   * screen: who has typed the password may have left. But no door opens long after that, nor for somebody who
   * may have rung meanwhile.
   */
  @action private async letIn(password: string) {
    const { visitor } = this;
    const latest = Date.now() + LATEST;
    this.visit.stop();
    this.password = password;
    this.state = 'answering';
    const { data: outcome, failure = new BaseException() } = await visitor.outcome(
      this.hasAnswered,
    );
    if (visitor !== this.visitor) {
      // They have rung again, and are let in by that.
      return;
    }
    if (!outcome || !isOver(outcome.state)) {
      const isSafe = Date.now() <= latest && (outcome || this.isCurrent);
      await this.answer(isSafe ? visitor.open(password) : Promise.resolve({ failure }));
    }
    if (!this.hasEnded && visitor === this.visitor) {
      this.visit.start();
    }
  }

  private async answer(answer: Operation<boolean>) {
    const { visitor } = this;
    await this.request(answer, {
      take: (isTaken) => {
        this.hasAnswered = isTaken;
        this.isInDoubt = false;
      },
      onFailure: () => {
        if (visitor !== this.visitor) {
          // They have rung again, and the new request has an answer of its own.
          return;
        }
        this.hasAnswered = true;
        this.isInDoubt = true;
        this.end('failed');
      },
    });
    this.tellWhoHasLeft(await answer);
  }

  private tellWhoHasLeft({ failure }: Outcome<boolean>) {
    if (failure && this.hasEnded) {
      tellFailure(this.pageView, failure);
    }
  }

  private hear(outcome: VisitOutcome) {
    const { state, news } = outcome;
    if (state === 'replaced') {
      this.lookForNext();
    } else if (isOver(state)) {
      this.visit.stop();
      this.hasOutcome = true;
      if (!this.card.D1Lock) {
        noteKeyUse(this.card, identity.USER_ACTION.ACTION_KEY_FEATURE_REMOTE_UNLOCK);
      }
      if (news) {
        leaveVisit(this, this.card, outcome, this.rangAt);
      } else {
        this.end(state);
      }
    } else {
      this.closing.end();
      this.isCurrent = true;
      this.state = this.isInDoubt && state === 'answering' ? 'waiting' : state;
      this.hasAnswered &&= state !== 'mistyped';
    }
  }

  private end(state: VisitState) {
    this.state = state;
    this.pageView.hidenPwdView();
    this.closing.begin(TIME_TO_READ);
  }

  /** Only D1 locks let a visitor ring again while the first request stands. */
  private lookForNext() {
    if (this.card.D1Lock && !isOver(this.state)) {
      const take = (next: Visitor | null) => {
        if (!next) {
          this.pageView.goBack();
        } else if (next.tid !== this.visitor.tid) {
          this.receive(next);
        }
      };
      this.request(visitorAt(this.card), { take, isAsked: false });
    }
  }

  private receive(next: Visitor) {
    this.visitor = next;
    this.hasAnswered = false;
    this.isInDoubt = false;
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
