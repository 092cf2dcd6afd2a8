import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { type StringKey, strings } from '@orsel/i18n/strings';

// What there is nothing to do about on the screen itself

export function tellAndLeave(page: BaseComponent, reason: StringKey): void {
  page.showWarnPopup({
    headerTitle: strings('common.tipTxt'),
    content: strings(reason),
    confirmBtnTxt: strings('common.confirmTxt'),
    confirmBtnOnPress: () => page.goBack(),
  });
}

/** The lock is no longer the user's. */
export function leaveLostLock(page: BaseComponent): void {
  page.showHUDMessage(strings('customThemeInfoPage.themeDeviceNotExistTitle'));
  page.resetMainPage();
}
