import { appWide } from '@orsel/appwide/AppWideController';
import { confirmSignOut } from '@orsel/framework/confirmSignOut';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import { UserPageStore } from '@orsel/framework/UserPageStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable } from 'mobx';

/** The home tab, which is open as long as this one, watches for sessions that nobody uses. */
export class CardMinePageStore extends UserPageStore {
  readonly name = 'CardMinePageStore';
  /** Of the app. */
  @observable accessor hasNewVersion = false;

  override componentWillMount() {
    super.componentWillMount();
    const take = (hasNewVersion: boolean) => {
      this.hasNewVersion = hasNewVersion;
    };
    this.request(appWide().checkAppHasNewVersion(), { take, isAsked: false });
  }

  @actionBound async askToClearCache() {
    const isWanted = await askWhether(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('cardMinePage.clearCacheDialogContent'),
    });
    if (isWanted) {
      const tell = () => this.pageView.showHUDMessage(strings('cardMinePage.clearCacheSuccessTxt'));
      // Also without a network, which the indicator would speak of.
      const message = strings('common.hubLoadingTitle');
      await this.whileLoading(this.request(appWide().clearAppCache(), { take: tell }), {
        delay: 0,
        message,
      });
    }
  }

  @actionBound logout() {
    return confirmSignOut(this, {
      headerTitle: strings('cardMinePage.exitDialogHeaderTitle'),
      content: strings('cardMinePage.exitDialogContent'),
    });
  }
}
