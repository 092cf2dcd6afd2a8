import { appWide } from '@orsel/appwide/AppWideController';
import type { MessageRow } from '@orsel/cloud/api/responses/account';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { PagedList } from '@orsel/framework/widgets/PagedList';

export interface Message extends MessageRow {
  /** Identifies the message, because the cloud sends no ID. */
  md5Value: string;
}

/** Messages from the cloud. Opening the list marks them as read. */
export abstract class MessagesStore extends BasePageStore {
  readonly messages = new PagedList<Message>(this, {
    fetch: (page, pageSize) => appWide().getMyMessageList(page, pageSize),
    keyOf: ({ md5Value }) => md5Value,
    onRefreshed: ([newest]) => newest && this.setMessageRead(newest.time),
  });

  override componentWillMount() {
    super.componentWillMount();
    this.messages.refresh();
  }

  override componentWillUnmount() {
    super.componentWillUnmount();
    // Hides the badge even if the request to mark the messages as read has failed.
    Config.getInstance().setHasNewMsg(false);
    AppEventBus.emit(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, false);
  }

  /** Marks all messages up to this time as read. */
  private setMessageRead(time: number) {
    this.request(appWide().setMyMessageRead(time), {
      onSuccess: () => AppEventBus.emit(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, false),
    });
  }
}
