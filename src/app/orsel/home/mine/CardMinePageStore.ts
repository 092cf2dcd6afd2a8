/*
 * Looks for a newer version of the app when the page mounts, and carries out the two actions of
 * the profile tab that need the user's consent. Each action first shows a dialog on the page. The
 * sign-out is left to `confirmSignOut`, while clearing the cache is submitted from here.
 */
import { appWide } from '@orsel/appwide/AppWideController';
import { confirmSignOut } from '@orsel/framework/confirmSignOut';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { UserPageStore } from '@orsel/framework/UserPageStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable } from 'mobx';
import { requestWithRetry } from '../store/requestWithRetry';

export class CardMinePageStore extends UserPageStore {
  readonly name = 'CardMinePageStore';
  /** True if there is an update of the app. */
  @observable accessor hasNewVersion = false;

  override componentWillMount() {
    super.componentWillMount();
    // An arrow function, so that `this` is still the store when the answer arrives.
    const onSuccess = (hasNewVersion: boolean) => {
      this.hasNewVersion = hasNewVersion;
    };
    requestWithRetry(this, () => appWide().checkAppHasNewVersion(), onSuccess);
  }

  @actionBound async clearCache() {
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('cardMinePage.clearCacheDialogContent'),
    });
    if (isConfirmed) {
      // Looked up once because it serves two cases: the HUD on this page, and the message for a
      // user who has left the page in the meantime.
      const successMessage = strings('cardMinePage.clearCacheSuccessTxt');
      await this.submitChange(appWide().clearAppCache(), {
        messageIfUserLeft: successMessage,
        onSuccess: () => this.pageView.showHUDMessage(successMessage),
        delay: 0,
        // While offline, the default message reports a missing network, but clearing the cache needs none.
        message: strings('common.hubLoadingTitle'),
      });
    }
  }

  @actionBound logout() {
    // The promise is returned so that a caller can wait for the end of the sign-out.
    return confirmSignOut(this, {
      headerTitle: strings('cardMinePage.exitDialogHeaderTitle'),
      content: strings('cardMinePage.exitDialogContent'),
    });
  }
}
