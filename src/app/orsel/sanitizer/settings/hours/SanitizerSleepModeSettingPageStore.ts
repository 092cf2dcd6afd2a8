import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import { actionBound, observable, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SettingStore } from '../SettingStore';
import { Period } from './Period';

const ON = 1;
/** For a sanitizer on which nobody has set any. */
const usualHours = { start: 21, end: 9 };

export class SanitizerSleepModeSettingPageStore extends SettingStore {
  readonly name = 'SanitizerSleepModeSettingPageStore';
  readonly period = new Period(this);
  /** Each day it goes quiet, or dark, by itself. */
  @observable accessor isAutomatic = false;
  /** Its screen stays on meanwhile. */
  @observable accessor isScreenOn = false;

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveIfUnsupported,
  };

  constructor(private readonly title: string) {
    super();
  }

  get isLoaded(): boolean {
    return this.period.hours !== undefined;
  }

  override async componentDidMount(): Promise<void> {
    const told = await this.readSetting(
      () => sanitizers().getSleepModeTime(),
      ble.CMD_GET_SLEEP_MODE_TIME_ACK,
    );
    runInAction(() => {
      if (told) {
        const { sleepModeStartTime: start, sleepModeEndTime: end } = told;
        this.isAutomatic = told.status === ON;
        this.isScreenOn = told.screenStatus === ON;
        this.period.hours = start === 0 && end === 0 ? usualHours : { start, end };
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
