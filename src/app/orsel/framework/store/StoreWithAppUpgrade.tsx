import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import type { UpgradeCheck } from '@orsel/lockfamilies/appwide/appUpgrade';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { BaseComponent } from '../BaseComponent';
import { StoreWithVersionTests } from './StoreWithVersionTests';

interface LowVersionTexts {
  content?: string;
  confirmBtnTxt?: string;
}

/** Newer versions of the app itself. */
export abstract class StoreWithAppUpgrade<
  View extends BaseComponent = BaseComponent,
> extends StoreWithVersionTests<View> {
  /** The user has asked for it, so they hear of it too when there is none. */
  readonly checkoutUpgrade = (): void => {
    this.pageView.showHUDLoading();
    LocalManagerController.getInstance().checkAPPUpgrade(this);
  };

  /** For a device that this app is too old for. */
  offerNewerApp(texts?: LowVersionTexts): void {
    this.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('common.appLowVersionPopContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.appLowVersionPopConfirmButtonTitle'),
      ...texts,
      confirmBtnOnPress: this.checkoutUpgrade,
    });
  }

  /** There is no check to speak of when the user has put this version off. */
  onGetAppUpgrade(check?: UpgradeCheck): void {
    if (check?.upgradeInfo) {
      this.pageView.showUpgradePopup(check.upgradeInfo);
    } else if (check && !check.autoCheck) {
      this.pageView.showWarnPopup({
        warnIcon: <Icon name="checkCircle" size={50} color={COLOR.COLOR_2550F7} />,
        content: strings('common.appIsNewVersionPopContent'),
        duration: 2000,
      });
    }
  }
}
