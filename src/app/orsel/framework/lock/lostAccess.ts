import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import type { BasePageStore } from '../BasePageStore';

/** True for the error code that all requests for a device return after the user has lost access to it. */
export const hasLostAccess = ({ code }: BaseException): boolean =>
  Number(code) === errorCodes.ERROR_HTTP_USER_NOT_AUTH;

export const showAccessLost = (page: BaseComponent): void =>
  page.showHUDMessage(strings('customThemeInfoPage.themeDeviceNotExistTitle'));

export function goHomeAfterAccessLost(page: BaseComponent): void {
  showAccessLost(page);
  page.resetMainPage();
}

/** Returns an `onFailure` handler. */
export const goHomeIfAccessLost = (store: BasePageStore) => (failure: BaseException) => {
  if (hasLostAccess(failure)) {
    goHomeAfterAccessLost(store.pageView);
  }
};
