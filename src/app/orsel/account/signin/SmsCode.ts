import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { actionBound, observable } from 'mobx';

const RESEND_DELAY_S = 60;
/**
 * Hides the loading indicator before its cancel button appears. Otherwise the user could cancel and request a
 * second SMS.
 */
const MAX_LOADING_MS = 2500;

interface CodeResponse {
  /** Set if the cloud returns the code itself. */
  readonly code?: string | null;
}

/** The code from an SMS, and the countdown until the user can request another one. */
export class SmsCode {
  @observable accessor enteredCode = '';
  @observable accessor secondsLeft = 0;
  private stopCountdown: () => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  get wasSentRecently(): boolean {
    return this.secondsLeft > 0;
  }

  /** Removes spaces and punctuation, e.g. from a pasted code. */
  @actionBound setEnteredCode(code: string): void {
    this.enteredCode = code.replace(/\W/g, '');
  }

  /**
   * When the SMS is sent, clears the previous code, but keeps one that the user has entered in the meantime.
   */
  requestCode<Data extends CodeResponse>(
    operation: Operation<Data>,
    onSent: (response: Data) => void,
    onFailure?: (failure: BaseException) => void,
  ): Promise<unknown> {
    const previous = this.enteredCode;
    const request = this.store.request(operation, {
      // The SMS arrives even if the user cancels the loading indicator.
      isBackground: true,
      shouldSkipToast: false,
      onSuccess: (response) => {
        const code = response.code ?? '';
        if (code || this.enteredCode === previous) {
          this.enteredCode = code;
        }
        this.startCountdown();
        onSent(response);
      },
      onFailure,
    });
    const timeout = new Promise<void>((resolve) => this.store.runAfter(MAX_LOADING_MS, resolve));
    this.store.showLoadingWhile(Promise.race([request, timeout]), { delay: 0 });
    return request;
  }

  /** The countdown replaces the label after one second. */
  getLabelOrCountdown(label: string, secondsText: string): string {
    const isCounting = this.wasSentRecently && this.secondsLeft < RESEND_DELAY_S;
    return isCounting ? `${this.secondsLeft}${secondsText}` : label;
  }

  private startCountdown() {
    this.stopCountdown();
    this.secondsLeft = RESEND_DELAY_S;
    this.stopCountdown = this.store.countDown(RESEND_DELAY_S, (left) => {
      this.secondsLeft = left;
    });
  }
}
