/*
 * Lays out a paged list of messages with one TimelineRow for each. PagedListView also passes the
 * previous message to renderRow, so that a row can compare the two, for example to tell whether a
 * new day begins. The icon and text for an empty list are handed over as an element, and the list
 * view decides when to show them.
 */
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { PagedList } from '@orsel/framework/widgets/PagedList';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { StyleSheet, View } from 'react-native';
import type { Message } from './MessagesStore';
import { TimelineRow } from './TimelineRow';

interface MessageTimelineProps {
  /**
   * Belongs to the caller. The component keeps no state and starts no loading itself.
   */
  messages: PagedList<Message>;
  /**
   * Given by the caller, so each list of messages can word its empty state differently.
   */
  emptyText: string;
}

/** The messages, newest first, under the day on which they came. */
export function MessageTimeline({ messages, emptyText }: MessageTimelineProps) {
  return (
    <View style={styles.whole}>
      <PagedListView
        list={messages}
        renderRow={(message, previous) => <TimelineRow message={message} previous={previous} />}
        empty={
          <View style={styles.empty}>
            <Icon name="emailOpenOutline" size={64} color={COLOR.COLOR_B7B7B7} />
            <Text style={textStyles.detail}>{emptyText}</Text>
          </View>
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { flex: 1, backgroundColor: COLOR.background },
  empty: { alignItems: 'center', gap: 16 },
});
