import { themes } from '@orsel/foundation/constants/themes';
import { type JsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import { getThemeSettingRecord } from '@orsel/generallock/records/themeRecords';
import { strings } from '@orsel/i18n/strings';

const { THEME_OPERATE_RECORD_TYPE: operation } = themes;

/** The result of a theme operation, as reported by the lock. */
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

/** Parses the `data` of the lock's push message. */
export function parseThemeReport(data: JsonObject): ThemeReport {
  return {
    result: Number(data.result),
    optType: Number(data.optType),
    userId: Number(data.targetUid),
    userName: stringOrUndefined(data.targetUserName) || strings('customThemeInfoPage.themeUser'),
    themeId: Number(data.targetThemeId),
    themeName: stringOrUndefined(data.targetThemeName) || strings('customThemeInfoPage.themeTitle'),
  };
}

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

/** Returns undefined if the report is about the theme setting of another user. */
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

/**
 * Text for a request that was just sent to the lock (`ThemeResult.PENDING`) or cancelled
 * (`ThemeResult.CANCELLED`).
 */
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
