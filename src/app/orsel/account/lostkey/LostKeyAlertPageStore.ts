import { appWide } from '@orsel/appwide/AppWideController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { actionBound } from 'mobx';

export class LostKeyAlertPageStore extends BasePageStore {
  readonly name = 'LostKeyAlertPageStore';

  /** Deletes the user's remaining keys from this phone. */
  @actionBound async lostKeyKnow() {
    const { pageView } = this;
    const deletion = appWide().lostKeyKnown();
    pageView.goBack();
    // The screen has closed by now, so a failure is shown on the previous screen.
    const { failure } = await deletion;
    if (failure?.displayMessage) {
      pageView.showHUDMessage(failure.displayMessage);
    }
  }
}
