import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { type StringKey, strings } from '@orsel/i18n/strings';

/** The `requestType` of a failed keep-alive check. */
const keepAliveRequestTypes: readonly (number | undefined)[] = [
  DomainType.NOT_OPEN_KEEPALIVE,
  DomainType.OPEN_KEEPALIVE_NOT_ONLINE,
];
const codesWithPopup: readonly number[] = [
  errorCodes.ERR_UNTREATED_LOCK_NOTI_COUNT,
  errorCodes.ERROR_HTTP_AUTH_EXPIRE,
];

/** True if `request` of `BasePageStore` has already shown a popup for this failure. */
export const hasErrorPopup = ({ requestType, code }: BaseException): boolean =>
  keepAliveRequestTypes.includes(requestType) || codesWithPopup.includes(Number(code));

const rejectionTexts: Readonly<Record<number, StringKey | undefined>> = {
  [errorCodes.ERR_HTTP_SERVER_DEVICE_NOT_SUPPORT_CUSTOM_THEME]:
    'customThemeSelectThemePage.themeNotSupportTitle',
  [errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_NOT_EXIST]:
    'customThemeSelectThemePage.themeNotExistTitle',
  [errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT]:
    'customThemeSelectThemePage.themeCountLimitTitle',
  [errorCodes.ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED]:
    'customThemeSelectThemePage.themeNoPermissionTitle',
  // The lock has already received the change, so it can't be cancelled any more.
  [errorCodes.ERROR_HTTP_NOTI_NOT_EXIST]: 'customThemeSelectThemePage.themeProcessingTitle',
  [errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED]:
    'customThemeSelectThemePage.themeNotExistTitle',
};

export function showThemeRejection(page: BaseComponent, failure: BaseException): void {
  const reason = rejectionTexts[Number(failure.code)];
  if (reason) {
    page.showHUDMessage(strings(reason));
  } else if (!hasErrorPopup(failure)) {
    showDefaultThemeError(page, failure);
  }
}

/** Shows the default error, unless `request` has already shown the failure's own message. */
export function showDefaultThemeError(
  page: BaseComponent,
  { displayMessage }: BaseException,
): void {
  if (!displayMessage) {
    page.showHUDMessage(strings('customThemeSelectThemePage.themeOperationFailedTitle'));
  }
}
