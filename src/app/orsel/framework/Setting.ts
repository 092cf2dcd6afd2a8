import type { Operation } from '@orsel/foundation/results/Outcome';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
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
 * What the user changes on a device. `value` is for showing: what was asked for while that is on its way,
 * and otherwise what the device has confirmed.
 */
export class Setting<Value> {
  /** The last change was not taken. */
  @observable accessor hasFailed = false;
  @observableRef private accessor requested: { readonly value: Value } | undefined;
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
    return this.requested ? this.requested.value : this.confirmed.get();
  }

  get isPending(): boolean {
    return this.requested !== undefined;
  }

  /** The device has told its value. */
  @actionBound confirm(value: Value): void {
    this.confirmed.set(value);
    this.hasFailed = false;
  }

  /** One change at a time: a further one is passed over until the device has answered. */
  @actionBound async request(value: Value): Promise<void> {
    if (this.requested || value === this.confirmed.get()) {
      return;
    }
    const { objection, question } = this.options;
    const why = objection?.(value);
    if (why) {
      this.store.pageView.showHUDMessage(why);
    } else if (!question || (await question(value))) {
      await this.follow(value, () => this.isTaken(value));
    }
  }

  /** A change is on its way, whoever has asked for it. `answer`: whether the device has taken it. */
  @actionBound async follow(value: Value, answer: () => Promise<boolean>): Promise<void> {
    if (this.requested) {
      return;
    }
    this.requested = { value };
    this.hasFailed = false;
    const isTaken = await answer();
    runInAction(() => {
      this.requested = undefined;
      if (isTaken) {
        this.confirmed.set(value);
      } else {
        this.hasFailed = true;
      }
    });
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
