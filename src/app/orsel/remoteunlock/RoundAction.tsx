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
  onPress: () => unknown;
  disabled?: boolean;
}

/** Large round button with its title below. */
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
 * Row of `RoundAction` buttons. Ignores taps just after it appears: they may be meant for the buttons that it
 * replaces.
 */
export function RoundActions({ children }: { children: ReactNode }) {
  return (
    <TapGuard
      // Constant, so that taps are only ignored after mounting.
      resetKey="actions"
      style={styles.row}
    >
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
