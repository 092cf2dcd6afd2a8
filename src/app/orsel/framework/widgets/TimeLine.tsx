import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getMonthAndDayTime, getMonthAndDayTimeI18n } from '@orsel/foundation/utils/DateTimeUtils';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface TimeLineProps {
  /** In milliseconds. */
  time: number;
  /** The time of the row above, if there is one. */
  previous: number | undefined;
  /** The screen is in Chinese, whatever the language of the app. */
  inChinese?: boolean;
  children: ReactNode;
}

/** Puts the row of a list on a line down the whole of it, and names each day above its first row. */
export function TimeLine({ time, previous, inChinese = false, children }: TimeLineProps) {
  const dayOf = inChinese ? getMonthAndDayTime : getMonthAndDayTimeI18n;
  const day = dayOf(time);
  const isFirstOfDay = previous === undefined || dayOf(previous) !== day;
  return (
    <View style={styles.place}>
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
  place: { paddingHorizontal: 16 },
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
