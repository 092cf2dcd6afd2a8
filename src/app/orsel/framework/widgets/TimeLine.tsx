import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getMonthAndDayTime, getMonthAndDayTimeI18n } from '@orsel/foundation/utils/DateTimeUtils';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface TimeLineProps {
  /** Milliseconds. */
  time: number;
  /** Time of the row above. */
  previous: number | undefined;
  isInChinese?: boolean;
  children: ReactNode;
}

/**
 * Wraps a list row: draws a vertical line through all rows, and shows the date above the first row of a day.
 */
export function TimeLine({ time, previous, isInChinese = false, children }: TimeLineProps) {
  // Both functions return the month and the day, without a time.
  const dayOf = isInChinese ? getMonthAndDayTime : getMonthAndDayTimeI18n;
  const day = dayOf(time);
  const isFirstOfDay = previous === undefined || dayOf(previous) !== day;
  return (
    <View style={styles.container}>
      <View style={styles.line} />
      {isFirstOfDay && <DayHeading day={day} isToday={day === dayOf(Date.now())} />}
      <View style={styles.row}>{children}</View>
    </View>
  );
}

function DayHeading({ day, isToday }: { day: string; isToday: boolean }) {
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
  container: { paddingHorizontal: 16 },
  line: {
    position: 'absolute',
    left: 20.5,
    top: 0,
    bottom: 0,
    width: 1,
    backgroundColor: COLOR.COLOR_D8D8D8,
  },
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
  row: {
    marginLeft: 20,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_EAEAEA,
  },
});
