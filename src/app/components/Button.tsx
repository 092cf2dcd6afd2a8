import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { textStyles } from './textStyles';

interface ButtonProps {
  title: string;
  /** If this returns a promise, the button shows a spinner and ignores presses until the promise settles. */
  onPress: () => unknown;
  disabled?: boolean;
  /** "filled" for the main action of a screen, "danger" for destructive actions, "quiet" for all others. */
  kind?: 'filled' | 'quiet' | 'danger';
}

/** A button that fills the width of its container. */
export function Button({ title, onPress, disabled = false, kind = 'filled' }: ButtonProps) {
  const color = titleColors[kind];
  return (
    <Touchable
      onPress={onPress}
      disabled={disabled}
      style={[styles.button, styles[kind], disabled && styles.disabled]}
    >
      {(isBusy) => (
        <>
          <Text style={[textStyles.title, styles.title, { color }, isBusy && styles.hidden]}>
            {title}
          </Text>
          {isBusy && <ActivityIndicator color={color} style={StyleSheet.absoluteFill} />}
        </>
      )}
    </Touchable>
  );
}

const titleColors = {
  filled: COLOR.COLOR_WHITE,
  quiet: COLOR.COLOR_2550F7,
  danger: COLOR.COLOR_DA1111,
} as const;

const styles = StyleSheet.create({
  button: { minHeight: 48, borderRadius: 24, paddingHorizontal: 24, paddingVertical: 12 },
  filled: { backgroundColor: COLOR.COLOR_2550F7 },
  quiet: { backgroundColor: COLOR.COLOR_E7E9F1 },
  danger: { backgroundColor: '#FDECEC' },
  disabled: { opacity: 0.4 },
  title: { textAlign: 'center' },
  // Invisible behind the spinner, so that the button keeps its height.
  hidden: { opacity: 0 },
});
