import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { textStyles } from '../textStyles';
import { firstOfMonth, monthName } from './months';

interface MonthSwitchProps {
  month: Date;
  minDate: Date;
  maxDate: Date;
  onChange: (month: Date) => void;
}

/** The current month, with buttons for the previous and next month and year. */
export function MonthSwitch({ month, minDate, maxDate, onChange }: MonthSwitchProps) {
  const turn = (months: number, icon: IconName) => {
    // Limits a step of a year to the selectable months.
    const wanted = firstOfMonth(month, months).getTime();
    const target = new Date(
      Math.min(Math.max(wanted, firstOfMonth(minDate).getTime()), firstOfMonth(maxDate).getTime()),
    );
    const leadsNowhere = target.getTime() === month.getTime();
    return (
      <Touchable label={monthName(target)} disabled={leadsNowhere} onPress={() => onChange(target)}>
        <Icon name={icon} color={leadsNowhere ? COLOR.COLOR_D1D1D1 : COLOR.COLOR_333333} />
      </Touchable>
    );
  };

  return (
    <View style={styles.row}>
      {turn(-12, 'chevronDoubleLeft')}
      {turn(-1, 'chevronLeft')}
      <Text style={[textStyles.title, styles.name]}>{monthName(month)}</Text>
      {turn(1, 'chevronRight')}
      {turn(12, 'chevronDoubleRight')}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 4, paddingTop: 8 },
  name: { flex: 1, textAlign: 'center' },
});
