import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import type { WarnPopupOptions } from './WarnPopup';

export function showPopupAndGoBack(
  page: BaseComponent,
  message: string | Omit<WarnPopupOptions, 'confirmBtnOnPress'>,
  leave = () => page.goBack(),
): void {
  page.showWarnPopup({
    cancelable: false,
    confirmBtnTxt: strings('common.confirmTxt'),
    ...(typeof message === 'string' ? { content: message } : message),
    confirmBtnOnPress: leave,
  });
}
