import type { Operation } from '@orsel/foundation/results/Outcome';
import { action, actionBound, observable, observableRef, runInAction } from 'mobx';
import type { BasePageStore } from './BasePageStore';

/** Where a value lies: the observable field of a record that other screens read too, for example. */
interface Place<Value> {
  get: () => Value | undefined;
  set: (value: Value) => void;
}

interface SettingOptions<Value> {
  /**
   * Asks the device for another value. Gives the operation, whose failure is then told; or, where the
   * store has told it, whether the device has taken the value.
   */
  change: (value: Value) => Operation<unknown> | Promise<boolean>;
  /** Where the confirmed value lies; the setting keeps it itself when left out. */
  confirmed?: Place<Value>;
  /** Why the device is not to be asked for this value. The user reads it, and all stays as it is. */
  objection?: (value: Value) => string | undefined;
  /** Asks the user before the device is asked: they may not have meant it. */
  question?: (value: Value) => Promise<boolean>;
}

/**
 * What the user changes on a device. `value` is for showing: what they want while that is on its way, and
 * otherwise what the device has confirmed.
 */
export class Setting<Value> {
  /** The last change was not taken. */
  @observable accessor hasFailed = false;
  /** What the user has asked for last. The device may still be busy with an earlier wish. */
  @observableRef private accessor wish: { readonly value: Value } | undefined;
  private readonly confirmed: Place<Value>;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: SettingOptions<Value>,
  ) {
    this.confirmed =
      options.confirmed ?? observable.box<Value | undefined>(undefined, { deep: false });
  }

  /** Nothing until the device has told it. */
  get value(): Value | undefined {
    return this.wish ? this.wish.value : this.confirmed.get();
  }

  get isPending(): boolean {
    return this.wish !== undefined;
  }

  /** The device has told its value. */
  @actionBound confirm(value: Value): void {
    this.confirmed.set(value);
    this.hasFailed = false;
  }

  /** The device does one thing after the other: of all wishes that come meanwhile, the last one follows. */
  @actionBound async request(value: Value): Promise<void> {
    if (value === this.value) {
      return;
    }
    const { objection, question } = this.options;
    const why = objection?.(value);
    if (why) {
      this.store.pageView.showHUDMessage(why);
    } else if (!question || (await question(value))) {
      await this.want(value);
    }
  }

  /** A change is on its way, whoever has asked for it. `answer`: whether the device has taken it. */
  @actionBound async follow(value: Value, answer: () => Promise<boolean>): Promise<void> {
    if (!this.wish) {
      this.wish = { value };
      await this.carryOut(value, answer);
    }
  }

  @action private async want(value: Value) {
    const isBusy = this.isPending;
    this.wish = { value };
    if (!isBusy) {
      await this.carryOut(value, () => this.isTaken(value));
    }
  }

  @action private async carryOut(value: Value, answer: () => Promise<boolean>): Promise<void> {
    this.hasFailed = false;
    const isTaken = await answer();
    const next = runInAction(() => this.settle(value, isTaken));
    if (next) {
      await this.carryOut(next.value, () => this.isTaken(next.value));
    }
  }

  /**
   * Gives what the user wants by now, if that is something else. A device may have taken what it hasn't confirmed,
   * so it is asked also for what it had before.
   */
  private settle(value: Value, isTaken: boolean) {
    if (isTaken) {
      this.confirmed.set(value);
    }
    this.hasFailed = !isTaken;
    const { wish } = this;
    if (wish && wish.value !== value) {
      return wish;
    }
    this.wish = undefined;
    return undefined;
  }

  private async isTaken(value: Value): Promise<boolean> {
    const answer = await this.options.change(value);
    if (typeof answer === 'boolean') {
      return answer;
    }
    await this.store.request(Promise.resolve(answer));
    return !answer.failure;
  }
}
