import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getMonthAndDayTimeI18n } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

/** Something that happened; `time` in seconds. */
interface Timed {
  readonly time: number;
}

const dayOf = ({ time }: Timed) => getMonthAndDayTimeI18n(time * 1000);

/** Stands on the time line above the first record of a day. */
export function DayHeading({ record, previous }: { record: Timed; previous: Timed | undefined }) {
  const day = dayOf(record);
  if (previous && dayOf(previous) === day) {
    return null;
  }
  const isToday = day.includes(strings('dataTimeStamp.todayTitle'));
  return (
    <View style={styles.heading}>
      <View style={[styles.dot, isToday && styles.today]} />
      <Text role="heading" style={styles.day}>
        {day}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingTop: 16,
    paddingBottom: 4,
  },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: COLOR.COLOR_D8D8D8 },
  today: { backgroundColor: COLOR.mainColor },
  day: { fontSize: 14, lineHeight: 20, color: COLOR.COLOR_333333 },
});
