/*
 * Keeps the two parts of the disinfection screen: a switch that is sent at once, and a draft of
 * the times that waits for `save`. One reading after mounting fills both, along with `savedTimes`.
 * `save` combines the draft with the cleaning hours from that reading.
 */
import { strings } from '@orsel/i18n/strings';
import { actionBound, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { CleaningTimes } from '../../logic/records/CleaningTimes';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { createSwitchSetting } from '../createSwitchSetting';
import { SettingStore } from '../SettingStore';
import { Disinfections } from './Disinfections';

const ON = 1;
/** The `disinfectStatus` of older firmware, which has no switch for the disinfections. */
const NO_SWITCH = -1;

/**
 * A function, so that the text is looked up at each use and not when the module loads.
 */
const getTitle = () => strings('sanitizerAutoCleanSettingPage.autoDisinfectTitle');

export class SanitizerAutoDisinfectSettingPageStore extends SettingStore {
  readonly name = 'SanitizerAutoDisinfectSettingPageStore';
  protected override readonly isErrorPopupCancelable = true;
  readonly disinfections = new Disinfections(this);
  /**
   * Creating the setting also adds a message listener to this store, which works here because
   * fields are initialized after the base constructor. The value starts undefined, which the page
   * takes as unknown.
   */
  readonly autoDisinfection = createSwitchSetting(
    this,
    getTitle(),
    ble.CMD_SET_AUTO_DISINFECT_STATUS_ACK,
    (on) => sanitizers().setAutoDisinfectStatus(on),
  );
  /**
   * Not observable, because only `save` reads it and no rendering depends on it.
   */
  private savedTimes: CleaningTimes | undefined;

  override async componentDidMount(): Promise<void> {
    const times = await this.readSetting(
      () => sanitizers().getAutoDisinfectAndAutoCleanTime(),
      ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME_ACK,
    );
    runInAction(() => {
      // The times go into the draft in any case. For the switch, a status of 1 confirms on, -1
      // leaves it unconfirmed, and any other status confirms off.
      if (times) {
        this.savedTimes = times;
        this.disinfections.setTimes(times);
        if (times.disinfectStatus !== NO_SWITCH) {
          this.autoDisinfection.setConfirmed(times.disinfectStatus === ON);
        }
      }
    });
  }

  @actionBound async save(): Promise<void> {
    const { savedTimes, disinfections } = this;
    const { plan } = disinfections;
    if (savedTimes && plan) {
      await this.submit(
        getTitle(),
        () =>
          sanitizers().setAutoDisinfectAndAutoCleanTime(
            plan.hours,
            plan.duration,
            // The command also sets the cleaning hours, so it repeats the current ones.
            savedTimes.autoCleanStartTime,
            savedTimes.autoCleanEndTime,
          ),
        ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME_ACK,
      );
    }
  }
}
