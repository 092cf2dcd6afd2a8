import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';

/** What the platform says of a model can't be had, without which the screen is of no use: it closes. */
export function tellNoProfile(page: BaseComponent): void {
  page.showWarnPopup({
    content: strings('selectDevicePage.resourceLoadFailPopContent'),
    cancelable: false,
    confirmBtnTxt: strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'),
    confirmBtnOnPress: () => page.goBack(),
  });
}
