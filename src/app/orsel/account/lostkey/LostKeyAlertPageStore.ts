import { appWide } from '@orsel/appwide/AppWideController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { actionBound } from 'mobx';

export class LostKeyAlertPageStore extends BasePageStore {
  readonly name = 'LostKeyAlertPageStore';

  @actionBound async lostKeyKnow() {
    const { pageView } = this;
    const forgetting = appWide().lostKeyKnown();
    pageView.goBack();
    // The answer comes when the notice has gone, and a failure is to be told all the same.
    const { failure } = await forgetting;
    if (failure?.displayMessage) {
      pageView.showHUDMessage(failure.displayMessage);
    }
  }
}
