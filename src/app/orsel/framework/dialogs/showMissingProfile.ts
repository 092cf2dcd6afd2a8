import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { showPopupAndGoBack } from './showPopupAndGoBack';

/** What the platform says of a model can't be had, without which the screen is of no use: it closes. */
export function showMissingProfile(page: BaseComponent, leave?: () => void): void {
  const news = {
    content: strings('selectDevicePage.resourceLoadFailPopContent'),
    confirmBtnTxt: strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'),
  };
  showPopupAndGoBack(page, news, leave);
}
