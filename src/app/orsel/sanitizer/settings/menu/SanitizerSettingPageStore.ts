import type { DeviceLanguage } from '@orsel/devices/profiles/FeaturesProfile';
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { computed, observable, observableRef } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { createSwitchSetting } from '../createSwitchSetting';
import { SettingStore } from '../SettingStore';
import { getAvailableLanguages, getAvailableSettings, type SettingName } from './availableSettings';

const ON = 1;

export class SanitizerSettingPageStore extends SettingStore {
  readonly name = 'SanitizerSettingPageStore';
  protected override readonly isErrorPopupCancelable = true;
  @observableRef accessor language: DeviceLanguage | undefined;
  /** The firmware version. Stays after a disconnect, unlike the version in `deviceInfo`. */
  @observable private accessor version = '';

  readonly voice = createSwitchSetting(
    this,
    strings('sanitizerSettingPage.voiceAssistantTitle'),
    ble.CMD_SET_VOICE_ASSISTANT_STATUS_ACK,
    (on) => sanitizers().setVoiceAssistantState(on),
    { message: strings('common.setting') },
  );

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: ({ retCode, systemInfo }) => {
      if (retCode !== 0) {
        this.pageView.showTip(strings('sanitizerLanguageSettingPage.getLanguageErrorPopContent'));
      } else if (systemInfo.systemState === ble.DEVICE_STATE.POWER_OFF) {
        // The text says that the sanitizer is off.
        this.pageView.showHUDMessage(strings('sanitizerLanguageSettingPage.setLanguageFailedMsg'));
        this.pageView.goBack();
      } else {
        this.applyStatus(systemInfo);
      }
    },
    // The language screen has changed the language, which this screen also shows.
    [ble.CMD_SET_DEVICE_LANGUAGE_ACK]: ({ retCode }) => {
      if (retCode === 0) {
        this.request(sanitizers().getDeviceInfo(), { isBackground: true });
      }
    },
  };

  constructor(readonly params: ParamsOf<'sanitizerSettingPage'>) {
    super();
    this.applyStatus({ languageCode: params.currentLanguageCode });
  }

  override componentDidMount(): void {
    this.request(sanitizers().getDeviceInfo(), { isBackground: true });
  }

  @computed get settings(): SettingName[] {
    return getAvailableSettings(this.params.deviceInfo, this.version);
  }

  @computed get languages(): DeviceLanguage[] {
    return getAvailableLanguages(this.params.deviceInfo, this.version);
  }

  private applyStatus({ languageCode, voiceAssistantState }: Partial<SystemInfo>) {
    this.version = this.params.deviceInfo.deviceVersions || this.version;
    // If version ranges in the profile overlap, a language is listed more than once. The last entry applies.
    this.language = this.languages.findLast(({ Code }) => Code === languageCode) ?? this.language;
    if (voiceAssistantState !== undefined) {
      this.voice.setConfirmed(voiceAssistantState === ON);
    }
  }
}
