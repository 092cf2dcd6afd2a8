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

/** The messages, newest first, under the day on which they came. */
export function MessageTimeline({ messages, emptyText }: MessageTimelineProps) {
  return (
    <View style={styles.whole}>
      <PagedListView
        list={messages}
        renderRow={(message, previous) => <TimelineRow message={message} previous={previous} />}
        empty={{ text: emptyText, icon: 'emailOpenOutline' }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { flex: 1, backgroundColor: COLOR.background },
});
