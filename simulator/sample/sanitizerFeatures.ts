import type { FeaturesProfile } from '@orsel/devices/profiles/FeaturesProfile';

const language = (Code: number, Desc: string) => ({ Code, Desc });
const anyVersion = { MinVersion: '', MaxVersion: '' };

export const sanitizerFeatures: FeaturesProfile = [
  {
    Code: 'GlobalizationList',
    MinVersion: '1.1.0',
    NewLanguage: [
      { ...anyVersion, LanguageList: [language(0, '简体中文'), language(1, 'English')] },
      { MinVersion: '1.3.0', MaxVersion: '', LanguageList: [language(2, '繁體中文')] },
    ],
  },
  { Code: 'SupportWireControl', MinVersion: '1.1.0' },
  { Code: 'SetSleepModeTime', MinVersion: '1.1.0' },
  { Code: 'SetShutdownTime', MinVersion: '1.1.0' },
  { Code: 'SetPowerUpState', MinVersion: '1.2.0' },
  { Code: 'IndepDispDisinfect', SupportVersions: [{ MinVersion: '1.2.0', MaxVersion: '' }] },
  { Code: 'SupportVoiceAssistant', SupportVersions: [{ MinVersion: '1.2.0', MaxVersion: '' }] },
];
