import { Icon, type IconName } from '@components/Icon';
import { TapGuard } from '@components/TapGuard';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface RoundActionProps {
  icon: IconName;
  title: string;
  color: string;
  /** May give a promise: the button then takes no second press until that has ended. */
  onPress: () => unknown;
  disabled?: boolean;
}

/** One of the few things to do with a visitor, large enough for somebody in a hurry. */
export function RoundAction({ icon, title, color, onPress, disabled }: RoundActionProps) {
  return (
    <Touchable
      onPress={onPress}
      disabled={disabled}
      style={[styles.action, disabled && styles.disabled]}
    >
      <View style={[styles.circle, { backgroundColor: color }]}>
        <Icon name={icon} size={32} color={COLOR.COLOR_WHITE} />
      </View>
      <Text style={[textStyles.body, styles.title]}>{title}</Text>
    </Touchable>
  );
}

/**
 * All that there is to do, side by side. It comes in place of something else, which the second of two
 * taps is still meant for.
 */
export function RoundActions({ children }: { children: ReactNode }) {
  return (
    <TapGuard resetKey="actions" style={styles.row}>
      {children}
    </TapGuard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-evenly' },
  action: { minWidth: 88, gap: 8 },
  disabled: { opacity: 0.4 },
  circle: {
    width: 72,
    height: 72,
    borderRadius: 36,
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { color: COLOR.COLOR_WHITE },
});
