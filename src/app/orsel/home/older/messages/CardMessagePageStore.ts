import { EventType } from '@orsel/foundation/constants/EventType';
import { MessagesStore } from './MessagesStore';

export class CardMessagePageStore extends MessagesStore {
  readonly name = 'CardMessagePageStore';

  override componentWillMount() {
    super.componentWillMount();
    // This event stands for a press on the screen's tab, but nothing emits it at present.
    this.addListener(EventType.EVENT_TYPE_ON_CLICK_MESSAGE, () => this.messages.refresh());
  }
}
