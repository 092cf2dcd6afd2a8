import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { textStyles } from '../textStyles';
import { firstOfMonth, monthName } from './months';

interface MonthSwitchProps {
  /** The first day of the displayed month. */
  month: Date;
  minDate: Date;
  maxDate: Date;
  onChange: (month: Date) => void;
}

/** The displayed month, with buttons for the previous and next month and year. */
export function MonthSwitch({ month, minDate, maxDate, onChange }: MonthSwitchProps) {
  const renderButton = (monthOffset: number, icon: IconName) => {
    // A step of a year stops at the first or last selectable month.
    const requested = firstOfMonth(month, monthOffset).getTime();
    const target = new Date(
      Math.min(
        Math.max(requested, firstOfMonth(minDate).getTime()),
        firstOfMonth(maxDate).getTime(),
      ),
    );
    const isDisabled = target.getTime() === month.getTime();
    return (
      <Touchable label={monthName(target)} disabled={isDisabled} onPress={() => onChange(target)}>
        <Icon name={icon} color={isDisabled ? COLOR.COLOR_D1D1D1 : COLOR.COLOR_333333} />
      </Touchable>
    );
  };

  return (
    <View style={styles.row}>
      {renderButton(-12, 'chevronDoubleLeft')}
      {renderButton(-1, 'chevronLeft')}
      <Text style={[textStyles.title, styles.name]}>{monthName(month)}</Text>
      {renderButton(1, 'chevronRight')}
      {renderButton(12, 'chevronDoubleRight')}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 4, paddingTop: 8 },
  name: { flex: 1, textAlign: 'center' },
});
