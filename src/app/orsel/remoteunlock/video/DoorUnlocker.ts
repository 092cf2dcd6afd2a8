import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { CountdownPopup } from '@orsel/framework/manage/CountdownPopup';
import { inChinese } from '@orsel/i18n/inChinese';
import { action, actionBound, observable, runInAction } from 'mobx';
import { isVisitOver, type VisitState } from '../outcomes';
import { showOutcomeAfterLeaving } from '../visit/showOutcomeAfterLeaving';
import type { Caller } from '../visit/Visitor';

const RETRY_TIMEOUT_S = 10;

interface DoorUnlockerOptions {
  readonly card: CardDeviceInfoModel;
  readonly visitor: Caller;
  /** Called when the cloud has responded to the password. */
  readonly onResponse: () => void;
}

/** Opens the door during a call. After a wrong password the user can try again. */
export class DoorUnlocker {
  /** "answering" while an unlock command is pending. */
  @observable accessor state: VisitState = 'waiting';
  @observable private accessor isDisabled = false;
  /** True once the outcome of the visit is known, even if another user caused it. */
  hasOutcome = false;
  /** True after the user has hung up, even if the refusal then fails. */
  private isCancelled = false;
  private readonly retryPopup: CountdownPopup;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: DoorUnlockerOptions,
  ) {
    this.retryPopup = new CountdownPopup(store);
    store.addCleanup(() => {
      if (this.state === 'answering' && !this.hasOutcome) {
        showOutcomeAfterLeaving(options.visitor, options.card);
      }
    });
  }

  get canUnlock(): boolean {
    return !this.isDisabled && !isVisitOver(this.state) && this.state !== 'answering';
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
    const { visitor, onResponse } = this.options;
    runInAction(() => {
      this.state = 'answering';
    });
    const revert = () => {
      // Polling may already have found that the door has opened.
      if (this.state === 'answering') {
        this.state = 'waiting';
      }
    };
    this.isCancelled = false;
    let isSent = false;
    const answer = visitor.openDoor(password, () => {
      isSent = !this.isCancelled;
      return isSent;
    });
    // Undefined if the user has hung up in time, which isn't a failure.
    const result: Operation<boolean | undefined> = answer.then((outcome) =>
      this.isCancelled && !isSent ? { data: undefined } : outcome,
    );
    return this.store.request(result, {
      onSuccess: (isAccepted) => {
        if (isAccepted === undefined) {
          revert();
          return;
        }
        if (!isAccepted) {
          // Another user has answered first. Shown as a failure until the result of their answer arrives.
          this.state = 'failed';
        }
        onResponse();
      },
      onFailure: revert,
    });
  }

  /** Drops a password that hasn't been sent yet. */
  cancel(): void {
    this.isCancelled = true;
  }

  handleWrongPassword(): void {
    if (this.state !== 'answering') {
      // No password of this user is pending, so another user has typed a wrong password.
      return;
    }
    this.state = 'retryPassword';
    this.retryPopup.start(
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

  /** Closes all prompts and disables unlocking. */
  @action disable(): void {
    this.isDisabled = true;
    this.retryPopup.hide();
    this.store.pageView.hidenPwdView();
    this.store.pageView.hidenWarnPopup();
  }
}
