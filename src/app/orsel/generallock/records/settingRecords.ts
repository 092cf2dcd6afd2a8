import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { themes } from '@orsel/foundation/constants/themes';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import type {
  DoorData,
  FeatureData,
  FeatureName,
  RemoteSettingData,
  VoiceMessageData,
} from '../types';
import type { RecordSummary, RecordTextKey } from './DeviceDynamicRecord';
import { outcomeText } from './managementRecords';

const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;
const { VOICE_OPERATE_RECORD_TYPE: voice } = themes;
const MONITORING_SETTING = 0;

function describeRemoteSetting(data: RemoteSettingData): RecordSummary {
  const { optType = MONITORING_SETTING, setVal, result, initiatorType } = data;
  // In English, `remoteSetTitle` and `realtimeMonitoringTitle` need a space between them.
  const space = getCurrentLocal() === 'en' ? ' ' : '';
  const title = [
    setVal === '0'
      ? strings('lockDynamicPage.remoteSetStatusCloseTitle')
      : strings('lockDynamicPage.remoteSetStatusOpenTitle'),
    strings('lockDynamicPage.remoteSetTitle'),
    optType === MONITORING_SETTING
      ? space + strings('lockDynamicPage.realtimeMonitoringTitle')
      : '',
    outcomeText(result),
  ].join('');
  const person = data.userNickname || data.uidNickname || '';
  const name = initiatorType === 0 ? strings('lockDynamicPage.lockTitle') : person;
  return { title, name, iconType: icon.remoteSetting };
}

const describeMonitoring = ({ result = 0, userNickname: name = '' }: DoorData): RecordSummary => ({
  title:
    strings('lockDynamicPage.remoteRealtimeMonitoringTitle') +
    (result === 0 ? '' : strings('lockDynamicPage.failTitle')),
  name,
  iconType: icon.remoteViewing,
});

type TitleAndIcon = readonly [title: RecordTextKey, icon?: number];

const featureTexts: Readonly<
  Partial<Record<FeatureName, readonly [off: TitleAndIcon, on: TitleAndIcon]>>
> = {
  m_lock: [
    ['lockDynamicPage.unLockElectronicAntiLockTitle', icon.AntiLockClose],
    ['lockDynamicPage.enableElectronicAntiLockTitle', icon.AntiLockOpen],
  ],
  m_arm: [
    ['lockDynamicPage.unLockAlarmModeTitle', icon.ArmClose],
    ['lockDynamicPage.enableAlarmModeTitle', icon.ArmOpen],
  ],
  m_child: [
    ['lockDynamicPage.unLockChildLockTitle', icon.ChildLockClose],
    ['lockDynamicPage.enableChildLockTitle', icon.ChildLockOpen],
  ],
  m_care: [['lockDynamicPage.guardRecordStopTitle'], ['lockDynamicPage.guardRecordStartTitle']],
};

function describeFeature({
  type,
  val,
  initiatorType,
  submitType,
  userNickname,
}: FeatureData): RecordSummary {
  const [text, iconType] = featureTexts[type]?.[val === 0 ? 0 : 1] ?? [];
  const title = text ? strings(text) : '';
  // The lock has executed a request from the app.
  const isExecuted = initiatorType === 1 && submitType === 0;
  return {
    title: isExecuted ? strings('lockDynamicPage.remoteOperationCompletedTitle', { title }) : title,
    name: submitType === 1 ? (userNickname ?? '') : strings('lockDynamicPage.lockTitle'),
    iconType,
  };
}

function describeVoiceMessage(data: VoiceMessageData): RecordSummary {
  const { optType, result, targetUserName: userName = '', userNickname: name = '' } = data;
  if (optType !== voice.SET_VOICE_MSG && optType !== voice.DEL_VOICE_MS) {
    return { title: strings('lockDynamicPage.voiceMessageSettingResultUnknownTitle'), name };
  }
  const [actionKey, iconType] =
    optType === voice.SET_VOICE_MSG
      ? (['', icon.set_voice_msg] as const)
      : (['Delete', icon.del_voice_msg] as const);
  const finalResult = result === 0 ? 'Success' : 'Fail';
  const resultKey = result === undefined ? '' : finalResult;
  const title = strings(`lockDynamicPage.voiceMessageSettingResult${actionKey}${resultKey}Title`, {
    opUser: '', // shown as `name`
    userName,
  });
  return { title, name, iconType };
}

/** `alwaysOpenFailTitle` says that passage mode was turned off, not that it failed. */
const describePassageMode = ({ optType, userNickname: name = '' }: DoorData): RecordSummary =>
  optType === 1
    ? {
        title: strings('lockDynamicPage.alwaysOpenSuccessTitle'),
        name,
        iconType: icon.enableAlwaysOpen,
      }
    : {
        title: strings('lockDynamicPage.alwaysOpenFailTitle'),
        name,
        iconType: icon.disableAlwaysOpen,
      };

const describeUnlockInPassageMode = ({ userNickname: name = '' }: DoorData): RecordSummary => ({
  title: strings('lockDynamicPage.alwaysOpenUnlockTitle'),
  name,
  iconType: icon.alwaysOpenUnlock,
});

/** Describes changed settings, monitoring and passage mode, by the type of the record. */
export const settingRecords = {
  14: describeRemoteSetting,
  15: describeMonitoring,
  17: describeFeature,
  19: describeVoiceMessage,
  22: describePassageMode,
  23: describeUnlockInPassageMode,
};
