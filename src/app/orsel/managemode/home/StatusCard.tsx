/*
 * Shows the lock's time, a fixed badge for management mode and the battery level side by side.
 * `batteryLabel` turns the raw battery value into an icon and a text, and `StatusItem` gives the
 * three entries the same layout.
 */
import { Icon, type IconName } from '@components/Icon';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { LockSysConfig } from '@orsel/lockchannel/records/LockSysConfig';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { LockClock } from '../LockClock';

/**
 * Marks a level that isn't known. It lies outside the percentages, so it must be handled before
 * the value is formatted as one.
 */
export const UNKNOWN_BATTERY = 255;

/**
 * Must stay sorted by `max`, because the first entry that is large enough wins.
 */
const batteries: readonly (readonly [max: number, icon: IconName])[] = [
  [0, 'batteryOutline'],
  [20, 'battery20'],
  [40, 'battery40'],
  [60, 'battery60'],
  [80, 'battery80'],
];

/**
 * The default value covers a lock whose info is still undefined, so it takes the same path as 255.
 */
function batteryLabel(battery = UNKNOWN_BATTERY): { icon: IconName; text: string } {
  if (battery === UNKNOWN_BATTERY) {
    return { icon: 'batteryUnknown', text: '未知' };
  }
  // A level of 0 gives the empty outline, 15 gives `battery20` and 20 still does, 21 gives
  // `battery40`. Above 80 no entry matches, which leaves the full icon.
  const icon = batteries.find(([max]) => battery <= max)?.[1] ?? 'battery';
  return { icon, text: `${battery}%` };
}

interface StatusCardProps {
  lock: LockSysConfig | undefined;
  clock: LockClock;
}

export const StatusCard = observer(function StatusCard({ lock, clock }: StatusCardProps) {
  const battery = batteryLabel(lock?.battery);
  return (
    <View style={styles.card}>
      <StatusItem symbol={<Icon name="clockOutline" />} text={clock.dayAndTime ?? '时间待测'} />
      <StatusItem
        symbol={<Text style={[textStyles.caption, styles.badge]}>管理中</Text>}
        text="门锁模式"
      />
      <StatusItem symbol={<Icon name={battery.icon} />} text={battery.text} />
    </View>
  );
});

/**
 * The symbol area has a fixed height, so the texts line up although the badge and the icons differ
 * in size.
 */
function StatusItem({ symbol, text }: { symbol: ReactNode; text: string }) {
  return (
    <View style={styles.slot}>
      <View style={styles.symbol}>{symbol}</View>
      <Text style={[textStyles.caption, styles.text]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    paddingVertical: 16,
    borderRadius: CARD_RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  slot: { flex: 1, alignItems: 'center', gap: 6, paddingHorizontal: 4 },
  symbol: { height: 24, justifyContent: 'center' },
  text: { textAlign: 'center' },
  badge: {
    paddingHorizontal: 10,
    paddingVertical: 2,
    borderRadius: 10,
    overflow: 'hidden',
    color: COLOR.COLOR_WHITE,
    backgroundColor: COLOR.COLOR_DA1111,
  },
});
