import type { Operation } from '@orsel/foundation/results/Outcome';
import { action, actionBound, observable, observableRef, runInAction } from 'mobx';
import type { BasePageStore } from './BasePageStore';

interface ValueAccessor<Value> {
  get: () => Value | undefined;
  set: (value: Value) => void;
}

interface SettingOptions<Value> {
  /**
   * Sends the value to the device. If this resolves to a boolean (true if accepted), the store has to show
   * failures itself.
   */
  change: (value: Value) => Operation<unknown> | Promise<boolean>;
  /** Where the confirmed value is stored, if other screens use it as well. */
  confirmed?: ValueAccessor<Value>;
  /** Returns an error message if the value is invalid. */
  validate?: (value: Value) => string | undefined;
  confirmWithUser?: (value: Value) => Promise<boolean>;
}

/**
 * A value that the user changes on a device. `value` is the requested value while a change is pending,
 * otherwise the last confirmed one.
 */
export class Setting<Value> {
  @observable accessor hasFailed = false;
  /** The latest value that the user has chosen. The device may still be processing an earlier one. */
  @observableRef private accessor requestedValue: { readonly value: Value } | undefined;
  private readonly confirmed: ValueAccessor<Value>;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: SettingOptions<Value>,
  ) {
    this.confirmed =
      options.confirmed ?? observable.box<Value | undefined>(undefined, { deep: false });
  }

  get value(): Value | undefined {
    return this.requestedValue ? this.requestedValue.value : this.confirmed.get();
  }

  get isPending(): boolean {
    return this.requestedValue !== undefined;
  }

  /** Call this when the device reports its value. */
  @actionBound setConfirmed(value: Value): void {
    this.confirmed.set(value);
    this.hasFailed = false;
  }

  /**
   * Sends a new value. Changes are sent one at a time. If the user makes several in the meantime, only the
   * last one is sent.
   */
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

  /**
   * Shows a pending change that this setting hasn't sent, e.g. a change by another user. `waitForResult`
   * resolves to true if the device has accepted the change.
   */
  @actionBound async trackChange(
    value: Value,
    waitForResult: () => Promise<boolean>,
  ): Promise<void> {
    if (!this.requestedValue) {
      this.requestedValue = { value };
      await this.applyChange(value, waitForResult);
    }
  }

  @action private async queueChange(value: Value) {
    const isBusy = this.isPending;
    this.requestedValue = { value };
    if (!isBusy) {
      await this.applyChange(value, () => this.sendChange(value));
    }
  }

  @action private async applyChange(
    value: Value,
    waitForResult: () => Promise<boolean>,
  ): Promise<void> {
    this.hasFailed = false;
    const isAccepted = await waitForResult();
    const next = runInAction(() => this.settle(value, isAccepted));
    if (next) {
      await this.applyChange(next.value, () => this.sendChange(next.value));
    }
  }

  /**
   * Handles the result of a change. If the user has chosen another value meanwhile, returns that value, which
   * is sent next. It is sent even if it equals the confirmed value, because a failed change may still have
   * taken effect.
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
    // Shows the failure, if there is one.
    await this.store.request(Promise.resolve(answer));
    return !answer.failure;
  }
}
