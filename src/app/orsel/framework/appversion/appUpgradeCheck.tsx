import { Icon } from '@components/Icon';
import { appWide } from '@orsel/appwide/AppWideController';
import type { UpgradeCheck } from '@orsel/appwide/appUpgrade';
import { profileVersionUtils } from '@orsel/devices/profileVersionUtils';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import type { BaseComponent } from '../BaseComponent';
import type { BasePageStore } from '../BasePageStore';

// Newer versions of the app itself, and the devices that need one.

interface LowVersionTexts {
  content?: string;
  confirmBtnTxt?: string;
}

/** Whether this app is new enough for a device model, whose minimum may be empty. */
export const isAppNewEnough = (minimum?: string): boolean =>
  !minimum || profileVersionUtils.compareVersion(minimum, device.appVersion);

/** For a device that this app is too old for. It may be the one at whose door somebody has just rung. */
export function promptToUpgradeApp(store: BasePageStore, texts?: LowVersionTexts): void {
  store.pageView.showPopupOnAnyScreen({
    headerTitle: strings('common.tipTxt'),
    content: strings('common.appLowVersionPopContent'),
    canBtnTxt: strings('common.cancelTxt'),
    confirmBtnTxt: strings('common.appLowVersionPopConfirmButtonTitle'),
    ...texts,
    confirmBtnOnPress: () => checkForAppUpgrade(store),
  });
}

/** The user has asked for it, so they hear of it too when there is none. */
export const checkForAppUpgrade = (store: BasePageStore): Promise<unknown> =>
  store.showLoadingWhile(
    store.request(appWide().checkAPPUpgrade(), {
      onSuccess: (check) => showAppUpgrade(store.pageView, check),
    }),
  );

/** There is no check to speak of when the user has put this version off. */
export function showAppUpgrade(page: BaseComponent, check?: UpgradeCheck): void {
  if (check?.upgradeInfo) {
    page.showUpgradePopup(check.upgradeInfo);
  } else if (check && !check.autoCheck) {
    page.showPopupOnAnyScreen({
      warnIcon: <Icon name="checkCircle" size={50} color={COLOR.COLOR_2550F7} />,
      content: strings('common.appIsNewVersionPopContent'),
      duration: 2000,
    });
  }
}
