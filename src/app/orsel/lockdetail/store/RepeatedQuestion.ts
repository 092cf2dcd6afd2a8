import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { runInAction } from 'mobx';

interface Owner extends ResultStore {
  readonly hasEnded: boolean;
  /** The user has asked for it too, and waits. */
  readonly isRefreshing: boolean;
}

/**
 * What is asked again and again, also before the last answer is there. An answer that comes after a
 * newer one is dropped: it would show what has been. Unlike other answers these leave the loading
 * indicator alone, which stands for something that the user has asked for.
 */
export class RepeatedQuestion<Answer> {
  private asked = 0;
  private answered = 0;
  private failure: BaseException | undefined;

  constructor(
    private readonly owner: Owner,
    private readonly take: (answer: Answer) => void,
  ) {}

  /** Where the next request reports to. */
  next(): ResultStore {
    this.asked += 1;
    const number = this.asked;
    const isNews = () => number > this.answered && !this.owner.hasEnded;
    return {
      onFinish: (response) => {
        if (isNews()) {
          this.answered = number;
          this.failure = undefined;
          runInAction(() => this.take(response.getData() as Answer));
        }
      },
      onError: (failure) => {
        if (isNews()) {
          this.tell(failure);
        }
      },
    };
  }

  /** The owner hears once of a failure that lasts, not every few seconds. */
  private tell(failure: BaseException) {
    const isKnown = this.failure !== undefined && this.failure.code === failure.code;
    this.failure = failure;
    if (!isKnown || this.owner.isRefreshing) {
      this.owner.onError(failure);
    }
  }
}
