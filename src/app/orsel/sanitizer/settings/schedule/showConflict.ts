import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { strings } from '@orsel/i18n/strings';

export function showConflict(page: BaseComponent, content: string): void {
  page.showWarnPopup({
    headerTitle: strings('common.tipTxt'),
    content,
    cancelable: false,
    confirmBtnTxt: strings('common.confirmTxt'),
  });
}
