import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { SettingName } from './availableSettings';
import { SanitizerSettingPageStore } from './SanitizerSettingPageStore';

const titles = {
  language: 'sanitizerSettingPage.languageTitle',
  cleaning: 'sanitizerSettingPage.autoCleanTitle',
  disinfection: 'sanitizerAutoCleanSettingPage.autoDisinfectTitle',
  quietHours: 'sanitizerSettingPage.sleepModeTitle',
  darkHours: 'sanitizerSettingPage.turnOffScreenSetTitle',
  schedule: 'sanitizerSettingPage.setShutdownTitle',
  powerUp: 'sanitizerSettingPage.setPowerUpState',
  voice: 'sanitizerSettingPage.voiceAssistantTitle',
} as const;

/** The menu of all settings of a sanitizer. */
@observer
export class SanitizerSettingPage extends BaseComponent<
  SanitizerSettingPageStore,
  ScreenProps<'sanitizerSettingPage'>
> {
  constructor(props: ScreenProps<'sanitizerSettingPage'>) {
    super(props, new SanitizerSettingPageStore(props.params));
  }

  private open(setting: Exclude<SettingName, 'voice'>) {
    const { languages: languageList, language } = this.store;
    const { deviceInfo, fyjhDisplayName } = this.props.params;
    switch (setting) {
      case 'language':
        return this.navigate('sanitizerLanguageSettingPage', {
          deviceInfo,
          languageList,
          currentLanguageCode: language?.Code,
        });
      case 'cleaning':
        return this.navigate('sanitizerAutoCleanSettingPage', { deviceInfo, fyjhDisplayName });
      case 'disinfection':
        return this.navigate('sanitizerAutoDisinfectSettingPage', { deviceInfo, fyjhDisplayName });
      case 'quietHours':
        return this.navigate('sanitizerSleepModeSettingPage', { deviceInfo, type: 0 });
      case 'darkHours':
        return this.navigate('sanitizerSleepModeSettingPage', { deviceInfo, type: 1 });
      case 'schedule':
        return this.navigate('sanitizerShutdownListPage', { deviceInfo });
      case 'powerUp':
        return this.navigate('sanitizerPowerUpStatePage', { deviceInfo });
    }
  }

  private readonly renderSetting = (setting: SettingName) => {
    const { voice, language } = this.store;
    const title = strings(titles[setting]);
    return setting === 'voice' ? (
      <SettingSwitch key={setting} title={title} setting={voice} />
    ) : (
      <NormalTextCell
        key={setting}
        title={title}
        content={setting === 'language' ? language?.Desc : undefined}
        showEntryIcon
        onClick={() => this.open(setting)}
      />
    );
  };

  override render() {
    return (
      <Page>
        <CellGroup>{this.store.settings.map(this.renderSetting)}</CellGroup>
      </Page>
    );
  }
}
