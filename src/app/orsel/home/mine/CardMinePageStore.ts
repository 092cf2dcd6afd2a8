import { appWide } from '@orsel/appwide/AppWideController';
import { confirmSignOut } from '@orsel/framework/confirmSignOut';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { UserPageStore } from '@orsel/framework/UserPageStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable } from 'mobx';
import { requestWithRetry } from '../store/requestWithRetry';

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
    requestWithRetry(this, () => appWide().checkAppHasNewVersion(), take);
  }

  @actionBound async clearCache() {
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('cardMinePage.clearCacheDialogContent'),
    });
    if (isConfirmed) {
      const successMessage = strings('cardMinePage.clearCacheSuccessTxt');
      await this.submitChange(appWide().clearAppCache(), {
        messageIfUserLeft: successMessage,
        onSuccess: () => this.pageView.showHUDMessage(successMessage),
        // Also without a network, which the indicator would speak of.
        delay: 0,
        message: strings('common.hubLoadingTitle'),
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
