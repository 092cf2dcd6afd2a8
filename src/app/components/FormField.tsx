import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { type ComponentProps, type ComponentRef, type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { TextInput } from './TextInput';
import { Touchable } from './Touchable';

/** Opening the keyboard during the screen's transition would make both animations stutter. */
const KEYBOARD_DELAY_MS = 400;

interface FormFieldProps
  extends Pick<
    ComponentProps<typeof TextInput>,
    | 'inputMode'
    | 'keyboardType'
    | 'autoComplete'
    | 'autoCapitalize'
    | 'autoCorrect'
    | 'spellCheck'
    | 'maxLength'
    | 'secureTextEntry'
    | 'onSubmitEditing'
  > {
  value: string;
  /** The text is read-only without this. */
  onChange?: (text: string) => void;
  placeholder: string;
  /** Focuses the field, also if this changes to true later. */
  autoFocus?: boolean;
  /** Replaces the clear button on the right. */
  children?: ReactNode;
}

/** For input that must be exact, such as passwords and serial numbers. */
export const noAutocorrect = {
  autoCapitalize: 'none',
  autoCorrect: false,
  spellCheck: false,
} as const;

export function FormField(props: FormFieldProps) {
  const { value, onChange, placeholder, autoFocus = false, children, ...others } = props;
  const input = useRef<ComponentRef<typeof TextInput>>(null);
  useEffect(() => {
    const focusTimer = setTimeout(() => autoFocus && input.current?.focus(), KEYBOARD_DELAY_MS);
    return () => clearTimeout(focusTimer);
  }, [autoFocus]);

  return (
    <View style={styles.row}>
      <TextInput
        {...others}
        ref={input}
        style={styles.input}
        value={value}
        onChangeText={onChange}
        readOnly={!onChange}
        placeholder={placeholder}
        placeholderTextColor={COLOR.COLOR_747474}
        aria-label={placeholder}
      />
      {children ??
        (onChange && value !== '' && (
          <Touchable
            style={styles.clear}
            label={strings('common.clearTxt')}
            onPress={() => onChange('')}
          >
            <Icon name="closeCircle" size={20} color={COLOR.COLOR_929292} />
          </Touchable>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_D1D1D1,
  },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    fontSize: 17,
    color: COLOR.COLOR_141418,
  },
  // Aligns the icon, not its larger touch target, with the end of the row.
  clear: { marginRight: -12 },
});
