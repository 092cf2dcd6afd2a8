import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { dateToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { ViewerRecord } from '@orsel/framework/routes';
import { StyleSheet, View } from 'react-native';

export function RecordTitle({ record }: { record: ViewerRecord }) {
  return (
    <View style={styles.title}>
      <Text numberOfLines={2} style={[styles.text, styles.name]}>
        {record.name}
      </Text>
      <Text style={styles.text}>{dateToDate(record.time)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  title: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 44,
    paddingHorizontal: 16,
    backgroundColor: 'rgba(0, 0, 0, 0.4)',
  },
  text: { fontSize: 15, lineHeight: 20, color: COLOR.COLOR_WHITE },
  name: { flex: 1 },
});
