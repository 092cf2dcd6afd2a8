/*
 * Draws one lock of the home list as a radio option with an icon, a name, a summary and sometimes
 * a battery. All of it is derived from the `HomeLock` and `isSelected`: the row keeps no state and
 * reports a press through `onPress`.
 */
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { locks } from '@orsel/foundation/constants/locks';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';
import { StyleSheet, View } from 'react-native';
import { Battery } from './Battery';
import { lockDisplayName, lockSummary } from './lockTexts';

/**
 * Exported because `LockSwitcher` limits its list to three rows, 3 * 67 = 201. The row style has
 * to use this same height, or the limit would cut through a row.
 */
export const ROW_HEIGHT = 67;

interface LockRowProps {
  lock: HomeLock;
  isSelected: boolean;
  onPress: () => void;
}

export function LockRow({ lock, isSelected, onPress }: LockRowProps) {
  const { online, showType, D1Lock, power, powerUnknow } = lock;
  // An online lock with another show type gets the alert icon. An offline lock gets the plain grey
  // one whatever its type, and a D1 lock has no battery here even if it is usable.
  const isUsable = showType === locks.LOCK_INFO_SHOW_TYPE_NORMAL;
  return (
    <Touchable role="radio" checked={isSelected} onPress={onPress} style={styles.row}>
      <Icon
        name={online && !isUsable ? 'lockAlertOutline' : 'lockOutline'}
        size={36}
        color={online ? COLOR.COLOR_707EDB : COLOR.COLOR_A3A3A3}
      />
      <View style={styles.texts}>
        <View style={styles.title}>
          <Text numberOfLines={1} style={[textStyles.body, styles.name]}>
            {lockDisplayName(lock)}
          </Text>
          {isUsable && !D1Lock && (
            <Battery power={power} color={powerUnknow ? COLOR.COLOR_A3A3A3 : COLOR.COLOR_707EDB} />
          )}
        </View>
        <Text numberOfLines={1} style={textStyles.caption}>
          {lockSummary(lock)}
        </Text>
      </View>
      {isSelected && <Icon name="check" color={COLOR.COLOR_707EDB} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: 12,
    height: ROW_HEIGHT,
    paddingHorizontal: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_E7E7E7,
  },
  texts: { flex: 1 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
});
