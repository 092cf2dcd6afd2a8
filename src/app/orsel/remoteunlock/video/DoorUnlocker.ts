import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { CountdownPopup } from '@orsel/framework/manage/CountdownPopup';
import { inChinese } from '@orsel/i18n/inChinese';
import { action, actionBound, observable, runInAction } from 'mobx';
import { isVisitOver, type VisitState } from '../outcomes';
import { showOutcomeAfterLeaving } from '../visit/showOutcomeAfterLeaving';
import type { Caller } from '../visit/Visitor';

/** In seconds. */
const RETRY_TIMEOUT_S = 10;

interface DoorUnlockerOptions {
  readonly card: CardDeviceInfoModel;
  readonly visitor: Caller;
  /** The cloud has the user's answer: what comes of it can be asked for. */
  readonly onSent: () => void;
}

/** Opens the door to somebody with whom the user talks, who can try again with another password. */
export class DoorUnlocker {
  /** "answering" once the user has asked the lock to open. */
  @observable accessor state: VisitState = 'waiting';
  @observable private accessor isDecided = false;
  /** What has become of the visitor is known, whoever has seen to them. */
  hasOutcome = false;
  private readonly retry: CountdownPopup;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: DoorUnlockerOptions,
  ) {
    this.retry = new CountdownPopup(store);
    store.untilUnmount(() => {
      if (this.state === 'answering' && !this.hasOutcome) {
        showOutcomeAfterLeaving(options.visitor, options.card);
      }
    });
  }

  get canUnlock(): boolean {
    return !this.isDecided && !isVisitOver(this.state) && this.state !== 'answering';
  }

  @actionBound async unlock(): Promise<void> {
    const password = await promptForLockPassword(this.store, this.options.card, {
      isStillNeeded: () => this.canUnlock,
    });
    if (password && this.canUnlock) {
      await this.send(password);
    }
  }

  private send(password: string): Promise<unknown> {
    const { visitor, onSent } = this.options;
    runInAction(() => {
      this.state = 'answering';
    });
    const takeBack = () => {
      // It may have opened all the same.
      if (this.state === 'answering') {
        this.state = 'waiting';
      }
    };
    return this.store.request(visitor.open(password), {
      onSuccess: (isTaken) => {
        if (!isTaken) {
          this.state = 'failed';
        }
        onSent();
      },
      onFailure: takeBack,
    });
  }

  /** The lock has refused the password. */
  handleWrongPassword(): void {
    if (this.state !== 'answering') {
      return;
    }
    this.state = 'retryPassword';
    this.retry.start(
      RETRY_TIMEOUT_S,
      (seconds) => ({
        headerTitle: '开锁失败',
        content: '输入的密码不正确，远程开锁失败，是否重试？',
        canBtnTxt: inChinese.cancel,
        confirmBtnTxt: `重试（${seconds}s）`,
        confirmBtnOnPress: this.unlock,
      }),
      () => undefined,
    );
  }

  /** There is nothing to decide any more. */
  @action dropQuestions(): void {
    this.isDecided = true;
    this.retry.end();
    this.store.pageView.hidenPwdView();
    this.store.pageView.hidenWarnPopup();
  }
}
