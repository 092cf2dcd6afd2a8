/*
 * Renders the message timeline alone, without a page frame, header or status bar setting of its
 * own. The constructor creates the store, which loads the messages as the page mounts.
 */
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { MessageTimeline } from './MessageTimeline';
import { MyMessageListPageStore } from './MyMessageListPageStore';

/** Shows the same messages as `CardMessagePage`, but isn't a tab. */
export class MyMessageListPage extends BaseComponent<MyMessageListPageStore> {
  constructor(props: ScreenProps) {
    super(props, new MyMessageListPageStore());
  }

  override render() {
    return <MessageTimeline messages={this.store.messages} emptyText="暂无消息" />;
  }
}
