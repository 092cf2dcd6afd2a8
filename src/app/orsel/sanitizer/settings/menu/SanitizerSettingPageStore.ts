import type { DeviceLanguage } from '@orsel/devices/profiles/FeaturesProfile';
import type { SanitizerReactions } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { computed, observable, observableRef } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { deviceSwitch } from '../createSwitchSetting';
import { SettingStore } from '../SettingStore';
import { languagesOf, type SettingName, settingsOf } from './availableSettings';

const ON = 1;

export class SanitizerSettingPageStore extends SettingStore {
  readonly name = 'SanitizerSettingPageStore';
  protected override readonly mayStay = true;
  /** In which the sanitizer speaks, as far as the app knows that language. */
  @observableRef accessor language: DeviceLanguage | undefined;
  /** The card's own is forgotten when the link is lost. */
  @observable private accessor version = '';

  readonly voice = deviceSwitch(
    this,
    strings('sanitizerSettingPage.voiceAssistantTitle'),
    ble.CMD_SET_VOICE_ASSISTANT_STATUS_ACK,
    (on) => sanitizers().setVoiceAssistantState(on),
    { message: strings('common.setting') },
  );

  protected override readonly sanitizerMessages: SanitizerReactions = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: ({ retCode, systemInfo }) => {
      if (retCode !== 0) {
        this.pageView.showTip(strings('sanitizerLanguageSettingPage.getLanguageErrorPopContent'));
      } else if (systemInfo.systemState === ble.DEVICE_STATE.POWER_OFF) {
        this.pageView.showHUDMessage(strings('sanitizerLanguageSettingPage.setLanguageFailedMsg'));
        this.pageView.goBack();
      } else {
        this.learn(systemInfo);
      }
    },
    // Set on the screen above, which may have closed since.
    [ble.CMD_SET_DEVICE_LANGUAGE_ACK]: ({ retCode }) => {
      if (retCode === 0) {
        this.request(sanitizers().getDeviceInfo(), { isAsked: false });
      }
    },
  };

  constructor(readonly params: ParamsOf<'sanitizerSettingPage'>) {
    super();
    this.learn({ languageCode: params.currentLanguageCode });
  }

  override componentDidMount(): void {
    this.request(sanitizers().getDeviceInfo(), { isAsked: false });
  }

  @computed get settings(): SettingName[] {
    return settingsOf(this.params.deviceInfo, this.version);
  }

  @computed get languages(): DeviceLanguage[] {
    return languagesOf(this.params.deviceInfo, this.version);
  }

  private learn({ languageCode, voiceAssistantState }: Partial<SystemInfo>) {
    this.version = this.params.deviceInfo.deviceVersions || this.version;
    this.language = this.languages.findLast(({ Code }) => Code === languageCode) ?? this.language;
    if (voiceAssistantState !== undefined) {
      this.voice.confirm(voiceAssistantState === ON);
    }
  }
}
