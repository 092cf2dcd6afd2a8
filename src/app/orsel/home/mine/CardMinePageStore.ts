import { confirmSignOut } from '@orsel/account/confirmSignOut';
import { UserPageStore } from '@orsel/account/profile/UserPageStore';
import { AppWideController } from '@orsel/appwide/AppWideController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { observable } from 'mobx';

/** The home tab, which is open as long as this one, watches for sessions that nobody uses. */
export class CardMinePageStore extends UserPageStore {
  readonly name = 'CardMinePageStore';
  /** Of the app. */
  @observable accessor hasNewVersion = false;

  override componentWillMount() {
    super.componentWillMount();
    this.request(AppWideController.getInstance().checkAppHasNewVersion(), (hasNewVersion) => {
      this.hasNewVersion = hasNewVersion;
    });
  }

  readonly askToClearCache = () =>
    this.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('cardMinePage.clearCacheDialogContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.clearCache(),
    });

  private clearCache() {
    return this.whileLoading(
      this.request(AppWideController.getInstance().clearAppCache(), () => {
        this.pageView.showHUDMessage(strings('cardMinePage.clearCacheSuccessTxt'));
        // With the list the phone gets again what it needs to open locks without a network.
        AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
      }),
      { delay: 0 },
    );
  }

  readonly logout = () =>
    confirmSignOut(this, {
      headerTitle: strings('cardMinePage.exitDialogHeaderTitle'),
      content: strings('cardMinePage.exitDialogContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
    });
}
