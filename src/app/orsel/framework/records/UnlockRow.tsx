import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { getAllTime, getHourTime } from '@orsel/foundation/utils/DateTimeUtils';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

export const ROW_HEIGHT = 65;

interface UnlockRowProps {
  /** 40 wide and high. */
  picture: ReactNode;
  name: string;
  /** In milliseconds. */
  time: number;
  method: string;
  /** Below the heading of its day the hour is enough. */
  isUnderDayHeading?: boolean;
  color?: string;
  children?: ReactNode;
}

/** Who opened the door, when and how. */
export function UnlockRow(props: UnlockRowProps) {
  const { picture, name, time, method, isUnderDayHeading = false, color, children } = props;
  const tint = color !== undefined && { color };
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
