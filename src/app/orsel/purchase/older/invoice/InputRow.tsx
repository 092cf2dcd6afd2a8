/*
 * Renders one labelled text input for the invoice forms, controlled by its parent: the text comes
 * in as `value` and each edit goes out through `onChange`, so the row keeps no state. Passing
 * `counterMaximum` switches the whole row from a single horizontal line to a stacked layout with a
 * character counter. Extra children, such as an icon button, come after the input.
 */
import { Text } from '@components/Text';
import { TextInput } from '@components/TextInput';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface InputRowProps
  extends Pick<ComponentProps<typeof TextInput>, 'maxLength' | 'inputMode' | 'placeholder'> {
  /**
   * Shown beside or above the input, and also given to it as its accessible name.
   */
  label: string;
  value: string;
  onChange: (text: string) => void;
  /**
   * Shows a counter with this maximum, and makes the input multiline. The input itself is limited by
   * `maxLength`.
   */
  counterMaximum?: number;
  children?: ReactNode;
}

/** Row of a `CellGroup` with a text input. */
export function InputRow(props: InputRowProps) {
  // What is left in `input` is `maxLength`, `inputMode` and `placeholder`, which go to `TextInput`
  // unchanged.
  const { label, value, onChange, counterMaximum, children, ...input } = props;
  // Only the presence of the maximum counts, so even 0 would give the multiline layout.
  const isMultiline = counterMaximum !== undefined;
  return (
    <View style={[styles.row, isMultiline && styles.multiline]}>
      <View style={styles.head}>
        <Text style={textStyles.body}>{label}</Text>
        {isMultiline && (
          <Text style={textStyles.caption}>
            {value.length}/{counterMaximum}
          </Text>
        )}
      </View>
      <TextInput
        {...input}
        aria-label={label}
        multiline={isMultiline}
        value={value}
        onChangeText={onChange}
        placeholderTextColor={COLOR.COLOR_747474}
        style={[styles.input, isMultiline && styles.multilineInput]}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 48,
    paddingHorizontal: 16,
  },
  multiline: { flexDirection: 'column', alignItems: 'stretch', gap: 4, paddingVertical: 12 },
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    fontSize: 16,
    color: COLOR.COLOR_141418,
  },
  multilineInput: { flex: 0, minHeight: 64, lineHeight: 24, textAlignVertical: 'top' },
});
