import { Icon } from '@components/Icon';
import { appWide } from '@orsel/appwide/AppWideController';
import type { UpgradeCheck } from '@orsel/appwide/appUpgrade';
import { profileVersionUtils } from '@orsel/devices/profileVersionUtils';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import type { BaseComponent } from '../BaseComponent';
import type { BasePageStore } from '../BasePageStore';

interface LowVersionTexts {
  content?: string;
  confirmBtnTxt?: string;
}

export const isAppNewEnough = (minimumVersion?: string): boolean =>
  // `compareVersion` returns true if the second version is at least as high as the first.
  !minimumVersion || profileVersionUtils.compareVersion(minimumVersion, device.appVersion);

/**
 * Prompts the user to upgrade because a device requires a newer app. Shows on whichever screen is open: a
 * visitor may be waiting, and the old app can't answer them.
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

export const checkForAppUpgrade = (store: BasePageStore): Promise<unknown> =>
  store.showLoadingWhile(
    store.request(appWide().checkAPPUpgrade(), {
      onSuccess: (check) => showAppUpgrade(store.pageView, check),
    }),
  );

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
