import { themes } from '@orsel/foundation/constants/themes';
import { type JsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import { getThemeSettingRecord } from '@orsel/generallock/records/themeRecords';
import { strings } from '@orsel/i18n/strings';

const { THEME_OPERATE_RECORD_TYPE: operation } = themes;

/** How the lock has ended something that it was asked for. */
export interface ThemeReport {
  /** A `ThemeResult`. */
  readonly result: number;
  /** A `THEME_OPERATE_RECORD_TYPE`. */
  readonly optType: number;
  readonly userId: number;
  readonly userName: string;
  readonly themeId: number;
  readonly themeName: string;
}

/** From the `data` of its message. */
export function parseThemeReport(told: JsonObject): ThemeReport {
  return {
    result: Number(told.result),
    optType: Number(told.optType),
    userId: Number(told.targetUid),
    userName: stringOrUndefined(told.targetUserName) || strings('customThemeInfoPage.themeUser'),
    themeId: Number(told.targetThemeId),
    themeName: stringOrUndefined(told.targetThemeName) || strings('customThemeInfoPage.themeTitle'),
  };
}

/** The theme has gone. */
export const isThemeDeleted = ({ optType, result, themeId }: ThemeReport, id: number): boolean =>
  optType === operation.DELETE_THEME && result === ThemeResult.DONE && themeId === id;

const resultText = (result: number) => {
  switch (result) {
    case ThemeResult.DONE:
      return strings('customThemeInfoPage.themeUserEnableResultSuccess');
    case ThemeResult.TIMED_OUT:
      return strings('customThemeInfoPage.themeUserEnableResultTimeout');
    default:
      return strings('customThemeInfoPage.themeUserEnableResultFailed');
  }
};

/** What somebody reads who looks at the themes of this user; nothing of what concerns others alone. */
export function reportText(report: ThemeReport, userId: number): string | undefined {
  const { optType, userName, themeName } = report;
  const result = resultText(report.result);
  switch (optType) {
    case operation.REMOVE_THEME_FROM_LOCK:
      return strings('customThemeInfoPage.removeThemeFromDeviceTitle', { themeName, result });
    case operation.DELETE_THEME:
      return strings('customThemeInfoPage.deleteThemeTitle', { themeName, result });
  }
  if (report.userId !== userId) {
    return undefined;
  }
  switch (optType) {
    case operation.ENABLE_USER_THEME:
      return strings('customThemeInfoPage.themeUserEnableTitle', { userName, result });
    case operation.DISABLE_USER_THEME:
      return strings('customThemeInfoPage.themeUserDisableTitle', { userName, result });
    case operation.SET_USER_THEME:
      return strings('customThemeInfoPage.setThemeForUserTitle', { userName, themeName, result });
    default:
      return undefined;
  }
}

/** What the lock has been asked for, or what of that was taken back: by a `ThemeResult`. */
export function themeRequestText(
  optType: number,
  result: number,
  targetUserName: string,
  targetThemeName?: string,
): string {
  const { title } = getThemeSettingRecord({ optType, result, targetUserName, targetThemeName });
  return result === ThemeResult.PENDING
    ? `${title}\n${strings('customThemeInfoPage.themeSetting')}`
    : title;
}
