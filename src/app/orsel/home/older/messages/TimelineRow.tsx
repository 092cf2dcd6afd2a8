/*
 * Draws one message on a vertical timeline, with a heading where the day changes and a card for
 * the title, time and text. The row keeps no state: the heading follows from the message above,
 * and the text colour from whether the message is read. Each row draws its own piece of the line
 * over its full height, so that adjoining rows show one continuous line.
 */
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getHourAndMinTime, getMonthAndDayTime } from '@orsel/foundation/utils/DateTimeUtils';
import { StyleSheet, View } from 'react-native';
import { isRead } from '../../store/isRead';
import type { Message } from './MessagesStore';

interface TimelineRowProps {
  message: Message;
  /** The message above. */
  previous?: Message;
}

/**
 * Without a `previous` message the row gets a heading. Otherwise the formatted days are compared,
 * not the timestamps, so messages from 09:00 and 21:00 of one day share a heading.
 */
export function TimelineRow({ message, previous }: TimelineRowProps) {
  const { title, data, time } = message;
  // `getMonthAndDayTime` always returns Chinese, e.g. 今天 for today.
  const day = getMonthAndDayTime(time);
  const colorStyle = isRead(message) ? styles.read : styles.unread;
  return (
    <View style={styles.row}>
      <View style={styles.line} />
      {(!previous || getMonthAndDayTime(previous.time) !== day) && (
        <View style={styles.day}>
          <View style={[styles.dot, day.includes('今天') && styles.today]} />
          <Text role="heading" style={textStyles.detail}>
            {day}
          </Text>
        </View>
      )}
      <View style={styles.card}>
        <View style={styles.head}>
          <Text style={[textStyles.body, styles.title, colorStyle]}>{title}</Text>
          <Text style={[textStyles.detail, colorStyle]}>{getHourAndMinTime(time)}</Text>
        </View>
        <Text style={[textStyles.detail, colorStyle]}>{data}</Text>
      </View>
    </View>
  );
}

/**
 * The dot must stay centred on the line. The line spans 19.5 to 20.5 from the row's edge, so its
 * centre is at 20. The dot starts at 36 - 21 = 15 and is 10 wide, which also gives 20. A change to
 * `paddingLeft` therefore needs the same change to the dot's offset.
 */
const styles = StyleSheet.create({
  row: { paddingLeft: 36, paddingRight: 16 },
  line: {
    position: 'absolute',
    left: 19.5,
    top: 0,
    bottom: 0,
    width: 1,
    backgroundColor: COLOR.COLOR_D8D8D8,
  },
  day: { justifyContent: 'center', paddingTop: 20, paddingBottom: 4 },
  dot: {
    position: 'absolute',
    left: -21,
    bottom: 9,
    width: 10,
    height: 10,
    borderRadius: 5,
    backgroundColor: COLOR.COLOR_D8D8D8,
  },
  today: { backgroundColor: COLOR.mainColor },
  card: {
    marginVertical: 6,
    padding: 16,
    gap: 4,
    borderRadius: 12,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  title: { flex: 1 },
  read: { color: '#a8a8a8' },
  unread: { color: COLOR.COLOR_333333 },
});
