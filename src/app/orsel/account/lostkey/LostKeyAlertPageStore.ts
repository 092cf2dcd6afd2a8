import { AppWideController } from '@orsel/appwide/AppWideController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { addBackKeyListener } from '@platform/backKey';

export class LostKeyAlertPageStore extends BasePageStore {
  readonly name = 'LostKeyAlertPageStore';

  override componentWillMount() {
    super.componentWillMount();
    // The button is the only way out.
    this.untilUnmount(addBackKeyListener(() => this.pageView.onSuperBackClicked() || true));
  }

  readonly lostKeyKnow = async () => {
    const { pageView } = this;
    const forgetting = AppWideController.getInstance().lostKeyKnown();
    pageView.goBack();
    // The answer comes when the notice has gone, and a failure is to be told all the same.
    const { failure } = await forgetting;
    if (failure?.displayMessage) {
      pageView.showHUDMessage(failure.displayMessage);
    }
  };
}
