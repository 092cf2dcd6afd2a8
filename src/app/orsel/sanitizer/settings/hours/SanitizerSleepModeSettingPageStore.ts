/*
 * Loads the hours and two switches from one answer, keeps them as a draft and sends them all in
 * one command. `period.hours` also serves as the sign that loading has succeeded: it stays
 * undefined without an answer, and both `isLoaded` and `save` depend on it.
 */
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import { actionBound, observable, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SettingStore } from '../SettingStore';
import { Period } from './Period';

const ON = 1;
/** For a sanitizer without saved hours. */
const DEFAULT_HOURS = { start: 21, end: 9 };

export class SanitizerSleepModeSettingPageStore extends SettingStore {
  readonly name = 'SanitizerSleepModeSettingPageStore';
  readonly period = new Period(this);
  /** True if `period` applies every day. */
  @observable accessor isAutomatic = false;
  /** True if the screen stays on during `period`. */
  @observable accessor isScreenOn = false;

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveIfSettingsUnavailable,
  };

  constructor(private readonly title: string) {
    super();
  }

  get isLoaded(): boolean {
    return this.period.hours !== undefined;
  }

  override async componentDidMount(): Promise<void> {
    const answer = await this.readSetting(
      () => sanitizers().getSleepModeTime(),
      ble.CMD_GET_SLEEP_MODE_TIME_ACK,
    );
    runInAction(() => {
      if (answer) {
        // Both hours at 0 count as not saved: 0 and 0 become 21 to 9, while 0 and 6 stay as they
        // are. The default hours are only a draft until the user saves.
        const { sleepModeStartTime: start, sleepModeEndTime: end } = answer;
        // A status of 1 becomes true and any other becomes false; `save` converts the booleans
        // back to 1 and 0.
        this.isAutomatic = answer.status === ON;
        this.isScreenOn = answer.screenStatus === ON;
        this.period.hours = start === 0 && end === 0 ? DEFAULT_HOURS : { start, end };
      }
    });
  }

  @actionBound switchAutomatic(on: boolean): void {
    this.isAutomatic = on;
  }

  @actionBound switchScreen(on: boolean): void {
    this.isScreenOn = on;
  }

  @actionBound async save(): Promise<void> {
    // Reads the whole draft before sending. Later presses on the switches or picked hours don't
    // change the values in this command.
    const { isAutomatic, isScreenOn, period } = this;
    const { hours } = period;
    if (hours) {
      await this.submit(
        this.title,
        () =>
          sanitizers().setSleepModeTime(
            Number(isAutomatic),
            hours.start,
            hours.end,
            Number(isScreenOn),
          ),
        ble.CMD_SET_SLEEP_MODE_TIME_ACK,
      );
    }
  }
}
