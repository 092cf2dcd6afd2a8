import type { Operation } from '@orsel/foundation/results/Outcome';
import { action, actionBound, observable, observableRef, runInAction } from 'mobx';
import type { BasePageStore } from './BasePageStore';

/** Where a value lies: the observable field of a record that other screens read too, for example. */
interface ValueAccessor<Value> {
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
  confirmed?: ValueAccessor<Value>;
  /** Why the device is not to be asked for this value. The user reads it, and all stays as it is. */
  validate?: (value: Value) => string | undefined;
  /** Asks the user before the device is asked: they may not have meant it. */
  confirmWithUser?: (value: Value) => Promise<boolean>;
}

/**
 * What the user changes on a device. `value` is for showing: what they want while that is on its way, and
 * otherwise what the device has confirmed.
 */
export class Setting<Value> {
  /** The last change was not taken. */
  @observable accessor hasFailed = false;
  /** What the user has asked for last. The device may still be busy with an earlier wish. */
  @observableRef private accessor requestedValue: { readonly value: Value } | undefined;
  private readonly confirmed: ValueAccessor<Value>;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: SettingOptions<Value>,
  ) {
    this.confirmed =
      options.confirmed ?? observable.box<Value | undefined>(undefined, { deep: false });
  }

  /** Nothing until the device has told it. */
  get value(): Value | undefined {
    return this.requestedValue ? this.requestedValue.value : this.confirmed.get();
  }

  get isPending(): boolean {
    return this.requestedValue !== undefined;
  }

  /** The device has told its value. */
  @actionBound setConfirmed(value: Value): void {
    this.confirmed.set(value);
    this.hasFailed = false;
  }

  /** The device does one thing after the other: of all wishes that come meanwhile, the last one follows. */
  @actionBound async request(value: Value): Promise<void> {
    if (value === this.value) {
      return;
    }
    const { validate, confirmWithUser } = this.options;
    const error = validate?.(value);
    if (error) {
      this.store.pageView.showHUDMessage(error);
    } else if (!confirmWithUser || (await confirmWithUser(value))) {
      await this.queueChange(value);
    }
  }

  /** A change is on its way, whoever has asked for it. `answer`: whether the device has taken it. */
  @actionBound async trackChange(value: Value, isAccepted: () => Promise<boolean>): Promise<void> {
    if (!this.requestedValue) {
      this.requestedValue = { value };
      await this.applyChange(value, isAccepted);
    }
  }

  @action private async queueChange(value: Value) {
    const isBusy = this.isPending;
    this.requestedValue = { value };
    if (!isBusy) {
      await this.applyChange(value, () => this.sendChange(value));
    }
  }

  @action private async applyChange(value: Value, send: () => Promise<boolean>): Promise<void> {
    this.hasFailed = false;
    const isAccepted = await send();
    const next = runInAction(() => this.settle(value, isAccepted));
    if (next) {
      await this.applyChange(next.value, () => this.sendChange(next.value));
    }
  }

  /**
   * Gives what the user wants by now, if that is something else. A device may have taken what it hasn't confirmed,
   * so it is asked also for what it had before.
   */
  private settle(value: Value, isAccepted: boolean) {
    if (isAccepted) {
      this.confirmed.set(value);
    }
    this.hasFailed = !isAccepted;
    const { requestedValue } = this;
    if (requestedValue && requestedValue.value !== value) {
      return requestedValue;
    }
    this.requestedValue = undefined;
    return undefined;
  }

  private async sendChange(value: Value): Promise<boolean> {
    const answer = await this.options.change(value);
    if (typeof answer === 'boolean') {
      return answer;
    }
    await this.store.request(Promise.resolve(answer));
    return !answer.failure;
  }
}
