import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';

/** The lock is no longer the user's. */
export function leaveLostLock(page: BaseComponent): void {
  page.showHUDMessage(strings('customThemeInfoPage.themeDeviceNotExistTitle'));
  page.resetMainPage();
}
