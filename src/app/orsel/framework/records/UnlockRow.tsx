import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { getAllTime, getHourTime } from '@orsel/foundation/utils/DateTimeUtils';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

export const ROW_HEIGHT = 65;

interface UnlockRowProps {
  /** Should be 40 × 40. */
  picture: ReactNode;
  name: string;
  /** Milliseconds. */
  time: number;
  method: string;
  /** Shows only the time, because the heading contains the date. */
  isUnderDayHeading?: boolean;
  color?: string;
  children?: ReactNode;
}

/** A record of who unlocked the door, when and how. */
export function UnlockRow(props: UnlockRowProps) {
  const { picture, name, time, method, isUnderDayHeading = false, color, children } = props;
  const tint = color !== undefined && { color };
  // `getHourTime` returns the time of day, `getAllTime` the date as well.
  const when = (isUnderDayHeading ? getHourTime : getAllTime)(time);
  return (
    <View style={styles.row}>
      {picture}
      <View style={styles.texts}>
        {name !== '' && (
          <Text numberOfLines={1} style={[textStyles.body, tint]}>
            {name}
          </Text>
        )}
        <Text style={[textStyles.caption, tint]}>{`${when} ${method}`.trim()}</Text>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: ROW_HEIGHT,
    paddingVertical: 8,
  },
  texts: { flex: 1 },
});
