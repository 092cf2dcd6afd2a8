import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { addBackKeyListener } from '@platform/backKey';

export class LostKeyAlertPageStore extends BasePageStore {
  readonly name = 'LostKeyAlertPageStore';

  override componentWillMount() {
    super.componentWillMount();
    // The button is the only way out.
    this.untilUnmount(addBackKeyListener(() => this.pageView.onSuperBackClicked() || true));
  }

  readonly lostKeyKnow = () => {
    // The answer comes when the notice has gone, and a failure is to be told all the same.
    const answer: ResultStore = {
      onFinish: () => undefined,
      onError: ({ displayMessage }) => {
        if (displayMessage) {
          this.pageView.showHUDMessage(displayMessage);
        }
      },
    };
    LocalManagerController.getInstance().lostKeyKnown(answer);
    this.pageView.goBack();
  };
}
