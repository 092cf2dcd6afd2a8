import { Icon } from '@components/Icon';
import { appWide } from '@orsel/appwide/AppWideController';
import type { UpgradeCheck } from '@orsel/appwide/appUpgrade';
import { profileVersionUtils } from '@orsel/devices/profileVersionUtils';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import type { BaseComponent } from '../BaseComponent';
import type { BasePageStore } from '../BasePageStore';

// Offers new versions of the app, which some devices require.

interface LowVersionTexts {
  content?: string;
  confirmBtnTxt?: string;
}

/** `minimum`: the lowest app version that supports a device model. Empty if there is no limit. */
export const isAppNewEnough = (minimum?: string): boolean =>
  // `compareVersion` returns true if the second version is at least as high as the first.
  !minimum || profileVersionUtils.compareVersion(minimum, device.appVersion);

/**
 * Prompts the user to upgrade because a device requires a newer app. The prompt shows on whichever screen is
 * open: a visitor may be waiting, and the user can't open the door before the upgrade.
 */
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

/** For a user who asks for a new version: also shows that there is none. */
export const checkForAppUpgrade = (store: BasePageStore): Promise<unknown> =>
  store.showLoadingWhile(
    store.request(appWide().checkAPPUpgrade(), {
      onSuccess: (check) => showAppUpgrade(store.pageView, check),
    }),
  );

/** Shows nothing if an automatic check finds no upgrade. */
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
