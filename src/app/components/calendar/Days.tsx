/*
 * Lays out weekday names and the days of one month in a single wrapping row of cells, each a
 * seventh of the width. An empty view shifts the first day under its weekday: for a month that
 * starts on a Wednesday, `getDay()` is 3 and the width 300/7 %, or three cells. It keeps no state:
 * a press hands the day to `onPick`, and the parent renders the new selection.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Pressable, StyleSheet, View } from 'react-native';
import { Text } from '../Text';
import { textStyles } from '../textStyles';
import { daysOfMonth, isSameDay, languageTag, monthName, sampleWeek, startOfDay } from './months';

interface DaysProps {
  /** The first day of the displayed month. */
  month: Date;
  /**
   * Inclusive, whatever its time: with 15:00 on the 10th, the 10th is still enabled, because the
   * limit is moved to the start of its day.
   */
  minDate: Date;
  /**
   * Inclusive too, even at midnight, because the start of each day is compared with it.
   */
  maxDate: Date;
  /** The selected day. */
  date: Date;
  /**
   * Gets the day at noon, as `daysOfMonth` creates it.
   */
  onPick: (date: Date) => void;
}

export function Days({ month, minDate, maxDate, date, onPick }: DaysProps) {
  return (
    <View role="radiogroup" aria-label={monthName(month)} style={styles.grid}>
      {sampleWeek().map((day) => (
        <Text key={day.getDay()} style={[textStyles.caption, styles.weekday]}>
          {day.toLocaleDateString(languageTag(), { weekday: 'short' })}
        </Text>
      ))}
      <View
        // Empty space before the first day of the month.
        style={{ width: `${(month.getDay() * 100) / 7}%` }}
      />
      {daysOfMonth(month).map((day) => (
        <Day
          key={day.getTime()}
          day={day}
          isEnabled={day >= startOfDay(minDate) && startOfDay(day) <= maxDate}
          isSelected={isSameDay(day, date)}
          onPress={() => onPick(day)}
        />
      ))}
    </View>
  );
}

interface DayProps {
  day: Date;
  isEnabled: boolean;
  isSelected: boolean;
  onPress: () => void;
}

/**
 * A day can be today, selected and disabled at once. The later style wins, so the number of a
 * selected day is white even if it is disabled.
 */
function Day({ day, isEnabled, isSelected, onPress }: DayProps) {
  return (
    <Pressable
      role="radio"
      aria-label={day.toLocaleDateString(languageTag(), { dateStyle: 'full' })}
      aria-checked={isSelected}
      disabled={!isEnabled}
      style={styles.day}
      onPress={onPress}
    >
      <View
        style={[
          styles.disc,
          isSameDay(day, new Date()) && styles.today,
          isSelected && styles.selected,
        ]}
      >
        <Text
          style={[
            textStyles.body,
            !isEnabled && styles.dimmed,
            isSelected && styles.textOnSelected,
          ]}
        >
          {day.getDate()}
        </Text>
      </View>
    </Pressable>
  );
}

/**
 * Shared by names and days, so that the columns line up and each row wraps after seven cells.
 */
const cell = { width: `${100 / 7}%` } as const;

/**
 * The grid's height is 20 for the names, 6 × 44 for the weeks and 2 × 8 for the padding, 300 in
 * all. Changing one of them means changing the sum.
 */
const styles = StyleSheet.create({
  grid: {
    // Always six weeks high, so that the buttons below don't move.
    height: 300,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'flex-start',
    padding: 8,
  },
  weekday: { ...cell, height: 20, textAlign: 'center' },
  day: { ...cell, height: 44, alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  today: { borderWidth: 1, borderColor: COLOR.COLOR_2550F7 },
  selected: { backgroundColor: COLOR.COLOR_2550F7 },
  dimmed: { color: COLOR.COLOR_B4B4B4 },
  textOnSelected: { color: COLOR.COLOR_WHITE },
});
