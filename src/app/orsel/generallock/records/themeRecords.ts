import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { themes } from '@orsel/foundation/constants/themes';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import type { ThemeData } from '../types';
import type { RecordSummary } from './DeviceDynamicRecord';
import { englishSentence } from './englishSentence';
import { ThemeResult } from './ThemeResult';

const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;
const { THEME_OPERATE_RECORD_TYPE: operation } = themes;

interface Names {
  readonly userName: string;
  readonly themeName: string;
}

interface Operation {
  readonly iconType: number;
  text(names: Names, result: number): string;
}

const operations: Readonly<Record<number, Operation | undefined>> = {
  [operation.DISABLE_USER_THEME]: {
    iconType: icon.disableCustomTheme,
    text: (names) => strings('lockDynamicPage.themeSettingOperationCloseUserThemeTitle', names),
  },
  [operation.ENABLE_USER_THEME]: {
    iconType: icon.enableCustomTheme,
    text: (names) => strings('lockDynamicPage.themeSettingOperationOpenUserThemeTitle', names),
  },
  [operation.SET_USER_THEME]: {
    iconType: icon.setTheme,
    text: (names, result) =>
      result === ThemeResult.CHANGED
        ? strings('lockDynamicPage.themeSettingOperationChangeUserThemeTitle', names)
        : strings('lockDynamicPage.themeSettingOperationSetUserThemeTitle', names),
  },
  [operation.SEND_USER_THEME]: {
    iconType: icon.sendTheme,
    text: (names) => strings('lockDynamicPage.themeSettingOperationIssueThemeTitle', names),
  },
  [operation.REMOVE_THEME_FROM_LOCK]: {
    iconType: icon.removeThemeFromLock,
    text: (names) => strings('lockDynamicPage.themeSettingOperationRemoveThemeTitle', names),
  },
  [operation.CREATE_THEME]: {
    iconType: icon.createTheme,
    text: (names) => strings('lockDynamicPage.themeSettingOperationCreateThemeTitle', names),
  },
  [operation.DELETE_THEME]: {
    iconType: icon.deleteTheme,
    text: (names) => strings('lockDynamicPage.themeSettingOperationDeleteThemeTitle', names),
  },
};

export function getThemeSettingRecord(data: ThemeData): RecordSummary {
  const { optType, result, targetUserName, targetThemeName, userNickname: name = '' } = data;
  const match = operations[optType];
  if (!match) {
    return { title: strings('lockDynamicPage.themeSettingOperationUnknownTitle'), name };
  }
  const names = {
    userName: targetUserName ?? '',
    // Themes made from uploaded pictures don't always have a name.
    themeName: targetThemeName || strings('customThemeInfoPage.themeTitle'),
  };
  // The texts that `withResult` joins aren't correct in English.
  const english = getCurrentLocal() === 'en' && englishSentence(optType, result, names);
  const title = english || withResult(match.text(names, result), result);
  return { title, name, iconType: match.iconType };
}

function withResult(text: string, result: number): string {
  switch (result) {
    case ThemeResult.DONE:
      return text + strings('lockDynamicPage.themeSettingResultSuccessTitle');
    case ThemeResult.CANCELLED:
      return strings('lockDynamicPage.themeSettingResultCancelTitle') + text;
    case ThemeResult.TIMED_OUT:
      return text + strings('lockDynamicPage.themeSettingResultTimeoutTitle');
    case ThemeResult.PENDING:
    case ThemeResult.CHANGED:
      return text;
    default:
      return text + strings('lockDynamicPage.themeSettingResultFailTitle');
  }
}
