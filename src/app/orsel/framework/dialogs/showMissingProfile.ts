import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { showPopupAndGoBack } from './showPopupAndGoBack';

/**
 * Explains that the profile of a device model couldn't be loaded. The screen then closes, because it can't
 * work without the profile.
 */
export function showMissingProfile(page: BaseComponent, leave?: () => void): void {
  const message = {
    content: strings('selectDevicePage.resourceLoadFailPopContent'),
    confirmBtnTxt: strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'),
  };
  showPopupAndGoBack(page, message, leave);
}
