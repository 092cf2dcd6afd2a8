/*
 * Fills its parent with a paged list of messages. `PagedListView` drives the list, while this
 * component supplies the row, the background and what an empty list shows.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { PagedList } from '@orsel/framework/widgets/PagedList';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { StyleSheet, View } from 'react-native';
import type { Message } from './MessagesStore';
import { TimelineRow } from './TimelineRow';

interface MessageTimelineProps {
  messages: PagedList<Message>;
  emptyText: string;
}

/** Messages grouped by day, newest first. */
export function MessageTimeline({ messages, emptyText }: MessageTimelineProps) {
  // Each row also gets the message before it, since it needs both days to decide on a heading.
  return (
    <View style={styles.fill}>
      <PagedListView
        list={messages}
        renderRow={(message, previous) => <TimelineRow message={message} previous={previous} />}
        empty={{ text: emptyText, icon: 'emailOpenOutline' }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, backgroundColor: COLOR.background },
});
