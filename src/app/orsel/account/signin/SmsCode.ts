import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { actionBound, observable } from 'mobx';

const RESEND_DELAY_S = 60;
/**
 * Milliseconds. The SMS may be there by then, and wants to be typed. Nobody may stop waiting before that, and ask
 * for a second one.
 */
const MAX_LOADING_MS = 2500;

interface Answer {
  /** When the cloud spares the user the typing. */
  readonly code?: string | null;
}

/** A code that comes by SMS: what the user types of it, and the time until they may ask for another. */
export class SmsCode {
  @observable accessor typed = '';
  /** 0 when another may be asked for. */
  @observable accessor secondsLeft = 0;
  private stopCountdown: () => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  get isSent(): boolean {
    return this.secondsLeft > 0;
  }

  /** A pasted one may hold blanks. */
  @actionBound setTyped(code: string): void {
    this.typed = code.replace(/\W/g, '');
  }

  /** What stood there before is void with the answer; what the user has typed meanwhile stays. */
  requestCode<Data extends Answer>(
    operation: Operation<Data>,
    take: (answer: Data) => void,
    onFailure?: (failure: BaseException) => void,
  ): Promise<unknown> {
    const former = this.typed;
    const asking = this.store.request(operation, {
      // It comes, whether they wait for the answer or not.
      isUserInitiated: false,
      shouldSkipToast: false,
      onSuccess: (answer) => {
        const code = answer.code ?? '';
        this.typed = code || this.typed === former ? code : this.typed;
        this.countDown();
        take(answer);
      },
      onFailure,
    });
    const cover = new Promise<void>((end) => this.store.runAfter(MAX_LOADING_MS, end));
    this.store.showLoadingWhile(Promise.race([asking, cover]), { delay: 0 });
    return asking;
  }

  /** What the button for a code says. In the first second it keeps its own words. */
  caption(words: string, secondsText: string): string {
    const isCounting = this.isSent && this.secondsLeft < RESEND_DELAY_S;
    return isCounting ? `${this.secondsLeft}${secondsText}` : words;
  }

  private countDown() {
    this.stopCountdown();
    this.secondsLeft = RESEND_DELAY_S;
    this.stopCountdown = this.store.countDown(RESEND_DELAY_S, (left) => {
      this.secondsLeft = left;
    });
  }
}
