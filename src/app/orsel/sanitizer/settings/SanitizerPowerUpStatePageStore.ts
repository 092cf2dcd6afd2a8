/*
 * Keeps one on/off setting in step with the sanitizer. Mounting reads the current value and
 * records it as confirmed, while a change by the user goes out through `autoPowerOn`. The message
 * handlers also react to an answer that arrives after the wait for it has ended.
 */
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import { strings } from '@orsel/i18n/strings';
import { BleConstant as ble } from '../logic/BleConstant';
import { sanitizers } from '../logic/SanitizerLocalController';
import { createSwitchSetting } from './createSwitchSetting';
import { SettingStore } from './SettingStore';

const ON = 1;
const READ_TIMEOUT_MS = 5000;

export class SanitizerPowerUpStatePageStore extends SettingStore {
  readonly name = 'SanitizerPowerUpStatePageStore';
  /** Turns the sanitizer on when its power supply returns. */
  readonly autoPowerOn = createSwitchSetting(
    this,
    strings('sanitizerPowerUpStatePage.headerTitle'),
    ble.CMD_SET_POWER_UP_AUTO_TURN_ON_ACK,
    (on) => sanitizers().setPowerUpAutoTurnOn(on),
  );

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_SET_POWER_UP_AUTO_TURN_ON_ACK]: ({ retCode }) => {
      if (retCode === 0) {
        this.pageView.showHUDMessage(strings('sanitizerPowerUpStatePage.settingSuccessMeg'));
      }
    },
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveIfSettingsUnavailable,
  };

  override async componentDidMount(): Promise<void> {
    const answer = await this.readSetting(
      () => sanitizers().getPowerUpAutoTurnOn(),
      ble.CMD_GET_POWER_UP_AUTO_TURN_ON_ACK,
      { timeoutMs: READ_TIMEOUT_MS },
    );
    // A missing answer needs no handling here, because `readSetting` or the handler for a lost
    // connection reports it and closes the screen.
    if (answer) {
      // A `status` of 1 gives true, and any other value gives false.
      this.autoPowerOn.setConfirmed(answer.status === ON);
    }
  }
}
