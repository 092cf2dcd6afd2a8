import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';

interface HeaderButtonProps {
  title: string;
  onPress: (() => unknown) | undefined;
  disabled?: boolean;
}

/** A text button at the right of the header, for the main action of a screen. */
export function HeaderButton({ title, onPress, disabled }: HeaderButtonProps) {
  return (
    <Touchable disabled={disabled} onPress={() => onPress?.()}>
      <Text style={[textStyles.body, styles.title, disabled && styles.disabled]}>{title}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  title: { paddingHorizontal: 6, color: COLOR.COLOR_2550F7 },
  disabled: { color: COLOR.COLOR_A3A3A3 },
});
