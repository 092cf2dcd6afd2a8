import { confirmSignOut } from '@orsel/account/confirmSignOut';
import { UserPageStore } from '@orsel/account/profile/UserPageStore';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { observable } from 'mobx';

/** The home tab, which is open as long as this one, watches for sessions that nobody uses. */
export class CardMinePageStore extends UserPageStore {
  readonly name = 'CardMinePageStore';
  /** Of the app. */
  @observable accessor hasNewVersion = false;

  protected override results = {
    [DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_POINT]: (hasNewVersion: boolean) => {
      this.hasNewVersion = hasNewVersion;
    },
    [DomainType.LOCAL_MANAGER_CLEAR_APP_CACHE]: () =>
      this.pageView.showHUDMessage(strings('cardMinePage.clearCacheSuccessTxt')),
    [DomainType.ACCOUNT_LOGOUT]: () => this.pageView.toLoginPage(),
  };

  override componentWillMount() {
    super.componentWillMount();
    LocalManagerController.getInstance().checkAppHasNewVersion(this);
  }

  readonly clearAppCache = () =>
    this.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('cardMinePage.clearCacheDialogContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => {
        this.pageView.showHUDLoading({ delay: 0 });
        LocalManagerController.getInstance().clearAppCache(this);
      },
    });

  readonly logout = () =>
    confirmSignOut(this, {
      headerTitle: strings('cardMinePage.exitDialogHeaderTitle'),
      content: strings('cardMinePage.exitDialogContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
    });
}
