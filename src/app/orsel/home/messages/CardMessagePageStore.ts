/*
 * Adds two reactions to the shared message list: a click on a message refreshes the list, and the
 * result of marking the user's messages as read is announced to the app as "no new messages".
 */
import { MessagesStore } from '@orsel/account/messages/MessagesStore';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';

export class CardMessagePageStore extends MessagesStore {
  readonly name = 'CardMessagePageStore';

  protected override results = {
    [DomainType.SET_MY_MESSAGE_READ]: () =>
      AppEventBus.emit(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, false),
  };

  override componentWillMount() {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_CLICK_MESSAGE, () => this.messages.refresh());
  }
}
