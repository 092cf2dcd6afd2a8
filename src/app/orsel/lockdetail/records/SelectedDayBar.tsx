import { Icon } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getMonthAndDayTimeI18n } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface SelectedDayBarProps {
  day: Date;
  onClear: () => void;
}

/** Shown above a list that is filtered by this day. */
export function SelectedDayBar({ day, onClear }: SelectedDayBarProps) {
  return (
    <View style={styles.bar}>
      <Icon name="calendarMonthOutline" size={20} color={COLOR.COLOR_2550F7} />
      <LiveText style={[textStyles.detail, styles.day]}>
        {getMonthAndDayTimeI18n(day.getTime())}
      </LiveText>
      <Touchable onPress={onClear}>
        <Text style={[textStyles.detail, styles.allDays]}>
          {strings('lockDynamicPage.allDaysTitle')}
        </Text>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    backgroundColor: COLOR.COLOR_E4F4FF,
  },
  day: { flex: 1 },
  allDays: { color: COLOR.COLOR_2550F7 },
});
