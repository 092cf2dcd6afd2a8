import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { textStyles } from './textStyles';

interface ButtonProps {
  title: string;
  onPress: () => void;
  disabled?: boolean;
  /** "filled" for the one thing that a screen is about. */
  kind?: 'filled' | 'quiet';
}

/** A button as wide as the place it stands in. */
export function Button({ title, onPress, disabled = false, kind = 'filled' }: ButtonProps) {
  return (
    <Touchable
      onPress={onPress}
      disabled={disabled}
      style={[styles.button, styles[kind], disabled && styles.disabled]}
    >
      <Text style={[textStyles.title, kind === 'filled' ? styles.onFilled : styles.onQuiet]}>
        {title}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { height: 48, borderRadius: 24, paddingHorizontal: 24 },
  filled: { backgroundColor: COLOR.COLOR_2550F7 },
  quiet: { backgroundColor: COLOR.COLOR_E7E9F1 },
  disabled: { opacity: 0.4 },
  onFilled: { color: COLOR.COLOR_WHITE },
  onQuiet: { color: COLOR.COLOR_2550F7 },
});
