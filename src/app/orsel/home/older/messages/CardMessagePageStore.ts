import { EventType } from '@orsel/foundation/constants/EventType';
import { MessagesStore } from './MessagesStore';

export class CardMessagePageStore extends MessagesStore {
  readonly name = 'CardMessagePageStore';

  override componentWillMount() {
    super.componentWillMount();
    // Meant for a press on this screen's tab. Nothing emits the event at present.
    this.addListener(EventType.EVENT_TYPE_ON_CLICK_MESSAGE, () => this.messages.refresh());
  }
}
