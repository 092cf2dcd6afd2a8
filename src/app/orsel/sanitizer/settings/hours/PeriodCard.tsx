/*
 * Draws a `Period` as a row with two touchable hours. A press passes the name of the edge to the
 * period's `pick`, and the card is drawn again when the period gets new hours.
 */
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { Period } from './Period';
import { hourText } from './pickHour';

interface PeriodCardProps {
  title: string;
  note: string;
  period: Period;
}

export const PeriodCard = observer(function PeriodCard({ period, ...texts }: PeriodCardProps) {
  // Reading `hours` here, inside the observer, is what makes the card follow the period; `Hour`
  // gets plain numbers and isn't an observer itself. `pick` works without its object because it is
  // an arrow function.
  const { hours, pick } = period;
  return (
    <CellGroup {...texts}>
      <View style={styles.row}>
        <Hour hour={hours?.start} onPress={() => pick('start')} />
        <Text style={textStyles.body}>–</Text>
        <Hour hour={hours?.end} onPress={() => pick('end')} />
      </View>
    </CellGroup>
  );
});

interface HourProps {
  hour: number | undefined;
  onPress: () => unknown;
}

/**
 * Disabled without an hour, because `pick` would return at once. The test is for undefined and not
 * for a falsy value, since midnight is 0 and has to appear as 0:00.
 */
const Hour = ({ hour, onPress }: HourProps) => (
  <Touchable style={styles.hour} disabled={hour === undefined} onPress={onPress}>
    <Icon name="clockOutline" size={20} color={COLOR.COLOR_616161} />
    <Text style={textStyles.body}>{hour === undefined ? '-' : hourText(hour)}</Text>
    <Icon name="chevronDown" size={20} color={COLOR.COLOR_616161} />
  </Touchable>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  hour: {
    flex: 1,
    flexDirection: 'row',
    gap: 8,
    borderRadius: RADIUS,
    backgroundColor: COLOR.COLOR_F3F3F3,
  },
});
