import type { SanitizerReactions } from '@orsel/framework/manage/ManagedSanitizerStore';
import { strings } from '@orsel/i18n/strings';
import { BleConstant as ble } from '../logic/BleConstant';
import { sanitizers } from '../logic/SanitizerLocalController';
import { deviceSwitch } from './createSwitchSetting';
import { SettingStore } from './SettingStore';

const ON = 1;
/** Milliseconds. */
const PATIENCE = 5000;

export class SanitizerPowerUpStatePageStore extends SettingStore {
  readonly name = 'SanitizerPowerUpStatePageStore';
  /** It switches itself on when power returns. */
  readonly returns = deviceSwitch(
    this,
    strings('sanitizerPowerUpStatePage.headerTitle'),
    ble.CMD_SET_POWER_UP_AUTO_TURN_ON_ACK,
    (on) => sanitizers().setPowerUpAutoTurnOn(on),
  );

  protected override readonly sanitizerMessages: SanitizerReactions = {
    [ble.CMD_SET_POWER_UP_AUTO_TURN_ON_ACK]: ({ retCode }) => {
      if (retCode === 0) {
        this.pageView.showHUDMessage(strings('sanitizerPowerUpStatePage.settingSuccessMeg'));
      }
    },
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveWithoutBase,
  };

  override async componentDidMount(): Promise<void> {
    const told = await this.read(
      () => sanitizers().getPowerUpAutoTurnOn(),
      ble.CMD_GET_POWER_UP_AUTO_TURN_ON_ACK,
      { patience: PATIENCE },
    );
    if (told) {
      this.returns.confirm(told.status === ON);
    }
  }
}
