import { EventType } from '@orsel/foundation/constants/EventType';
import { MessagesStore } from './MessagesStore';

export class CardMessagePageStore extends MessagesStore {
  readonly name = 'CardMessagePageStore';

  override componentWillMount() {
    super.componentWillMount();
    // Emitted when the user presses the tab of this screen.
    this.addListener(EventType.EVENT_TYPE_ON_CLICK_MESSAGE, () => this.messages.refresh());
  }
}
