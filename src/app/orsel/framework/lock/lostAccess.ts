import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import type { BasePageStore } from '../BasePageStore';

/** True for the error code that all requests for a device return after the user has lost access to it. */
export const hasLostAccess = ({ code }: BaseException): boolean =>
  Number(code) === errorCodes.ERROR_HTTP_USER_NOT_AUTH;

/** Shows "Device does not exist". */
export const showAccessLost = (page: BaseComponent): void =>
  page.showHUDMessage(strings('customThemeInfoPage.themeDeviceNotExistTitle'));

/** Reports that the user has lost access to the lock, and opens the home screen. */
export function goHomeAfterAccessLost(page: BaseComponent): void {
  showAccessLost(page);
  page.resetMainPage();
}

/** Returns an `onFailure` handler that opens the home screen if the user has lost access to the lock. */
export const goHomeIfAccessLost = (store: BasePageStore) => (failure: BaseException) => {
  if (hasLostAccess(failure)) {
    goHomeAfterAccessLost(store.pageView);
  }
};
