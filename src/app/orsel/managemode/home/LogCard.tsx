/*
 * Shows the log records held by `LockOverview` in a card, under a heading with a button that calls
 * `onMore`. `LogCard` draws the frame, while `Logs` turns `lastLogs` and `hasFailed` into one of
 * four views: loading, failed, empty or the rows. Neither sends a request itself: a retry goes
 * back to the parent through `onRetry`.
 */
import { Icon } from '@components/Icon';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getAllTime } from '@orsel/foundation/utils/DateTimeUtils';
import { StateView } from '@orsel/framework/widgets/StateView';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { LogRow } from '../LogRow';
import type { LockOverview } from './LockOverview';

interface LogCardProps {
  overview: LockOverview;
  supportWearKey: boolean;
  onMore: () => void;
  onRetry: () => Promise<void>;
}

/** The latest log records, with a button for the whole log. */
export const LogCard = observer(function LogCard(props: LogCardProps) {
  const { overview, supportWearKey, onMore, onRetry } = props;
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={[textStyles.title, styles.title]}>
          门锁日志
        </Text>
        <Touchable onPress={onMore} style={styles.more}>
          <Text style={textStyles.detail}>更多</Text>
          <Icon name="chevronRight" size={20} color={COLOR.COLOR_929292} />
        </Touchable>
      </View>
      <Logs overview={overview} supportWearKey={supportWearKey} onRetry={onRetry} />
    </View>
  );
});

/**
 * A separate observer, because it alone reads the observable fields of `overview`. A change of the
 * records renders this part again without the heading.
 */
const Logs = observer(function Logs(props: Omit<LogCardProps, 'onMore'>) {
  const { overview, supportWearKey, onRetry } = props;
  const { lastLogs, hasFailed } = overview;
  // `hasFailed` matters only while there are no records to show. After a failed reload, the
  // earlier list stays visible.
  if (!lastLogs) {
    return <StateView state={hasFailed ? 'failed' : 'loading'} onRetry={onRetry} />;
  }
  // An empty array is a result, unlike undefined, so this view offers no retry.
  if (lastLogs.length === 0) {
    return <StateView state="empty" icon="receiptTextOutline" text="暂无记录" />;
  }
  return lastLogs.map((log, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: log records have no unique ID.
    <LogRow key={index} log={log} time={getAllTime(log.time)} supportWearKey={supportWearKey} />
  ));
});

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: CARD_RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  head: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
  more: { flexDirection: 'row', marginRight: -4 },
});
