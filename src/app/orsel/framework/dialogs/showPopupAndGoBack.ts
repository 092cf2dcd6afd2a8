import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import type { WarnPopupOptions } from './WarnPopup';

/** Says why the screen can't go on; once that has been read, it closes, or does what `leave` says. */
export function showPopupAndGoBack(
  page: BaseComponent,
  news: string | Omit<WarnPopupOptions, 'confirmBtnOnPress'>,
  leave = () => page.goBack(),
): void {
  page.showWarnPopup({
    cancelable: false,
    confirmBtnTxt: strings('common.confirmTxt'),
    ...(typeof news === 'string' ? { content: news } : news),
    confirmBtnOnPress: leave,
  });
}
