/*
 * Loads the cleaning and disinfection times from the sanitizer into two drafts and writes them
 * back on request. `componentDidMount` fills `savedTimes`, `cleaning` and `disinfections` together
 * from one answer, and the cards then change only the drafts. `save` chooses between two commands
 * by `canSetDisinfections`, and submits both with the same acknowledgement code.
 */
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { CleaningTimes } from '../../logic/records/CleaningTimes';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { Period } from '../hours/Period';
import { SettingStore } from '../SettingStore';
import { Disinfections } from './Disinfections';

export class SanitizerAutoCleanSettingPageStore extends SettingStore {
  readonly name = 'SanitizerAutoCleanSettingPageStore';
  protected override readonly isErrorPopupCancelable = true;
  readonly cleaning = new Period(this);
  readonly disinfections = new Disinfections(this);
  /**
   * The times as read after mounting; edits don't touch them. Their presence also tells `isLoaded`
   * that the reading has succeeded.
   */
  @observableRef private accessor savedTimes: CleaningTimes | undefined;
  /** The firmware version. Stays after a disconnect, unlike the version in `deviceInfo`. */
  private readonly version: string;

  constructor(private readonly params: ParamsOf<'sanitizerAutoCleanSettingPage'>) {
    super();
    this.version = params.deviceInfo.deviceVersions ?? '';
  }

  get isLoaded(): boolean {
    return this.savedTimes !== undefined;
  }

  /**
   * False if the disinfections have their own screen, as with newer firmware, or if the accessory doesn't
   * support them.
   */
  get canSetDisinfections(): boolean {
    const { deviceInfo } = this.params;
    return (
      deviceInfo.currentAccessory !== ble.DEVICE_ACCESSORY_TYPE.XIAN_KONG &&
      !deviceInfo.indepDispDisinfect(this.version)
    );
  }

  override async componentDidMount(): Promise<void> {
    const times = await this.readSetting(
      () => sanitizers().getAutoDisinfectAndAutoCleanTime(),
      ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME_ACK,
    );
    // Code after an `await` no longer belongs to an action, so the writes need `runInAction`,
    // which also shows them to observers as one change. Without an answer nothing is set, and the
    // save button stays disabled.
    runInAction(() => {
      if (times) {
        this.savedTimes = times;
        this.cleaning.hours = { start: times.autoCleanStartTime, end: times.autoCleanEndTime };
        this.disinfections.setTimes(times);
      }
    });
  }

  @actionBound async save(): Promise<void> {
    // The drafts are read once, at the press. The pickers create new objects instead of changing
    // these, so an edit during the submission doesn't alter what is sent.
    const { savedTimes, cleaning, disinfections, canSetDisinfections } = this;
    const { hours } = cleaning;
    const { plan } = disinfections;
    // All three are set together on loading and never cleared, so this fails only while there has
    // been no answer.
    if (savedTimes && hours && plan) {
      await this.submit(
        strings('sanitizerAutoCleanSettingPage.autoCleanTitle'),
        () =>
          // The command always sets the disinfections too, so `setAutoCleanTime` repeats the saved ones.
          canSetDisinfections
            ? sanitizers().setAutoDisinfectAndAutoCleanTime(
                plan.hours,
                plan.duration,
                hours.start,
                hours.end,
              )
            : sanitizers().setAutoCleanTime(savedTimes, hours.start, hours.end),
        ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME_ACK,
      );
    }
  }
}
