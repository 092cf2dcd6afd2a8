import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import type { BasePageStore } from '../BasePageStore';

/** So the cloud refuses whoever has lost the device, whatever it was asked for. */
export const hasLostAccess = ({ code }: BaseException): boolean =>
  Number(code) === errorCodes.ERROR_HTTP_USER_NOT_AUTH;

export const showAccessLost = (page: BaseComponent): void =>
  page.showHUDMessage(strings('customThemeInfoPage.themeDeviceNotExistTitle'));

/** The lock is no longer the user's. */
export function goHomeAfterAccessLost(page: BaseComponent): void {
  showAccessLost(page);
  page.resetMainPage();
}

/** The `onFailure` of whatever a screen asks about a lock again and again. */
export const goHomeIfAccessLost = (store: BasePageStore) => (failure: BaseException) => {
  if (hasLostAccess(failure)) {
    goHomeAfterAccessLost(store.pageView);
  }
};
