import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { type ComponentProps, type ComponentRef, type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { TextInput } from './TextInput';
import { Touchable } from './Touchable';

/** Until the screen has slid in. A keyboard that opens on the way makes both stutter. */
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
  /** Without it the text only shows. */
  onChange?: (text: string) => void;
  placeholder: string;
  /** The user is to type here next: the keyboard opens by itself as soon as this is true. */
  autoFocus?: boolean;
  /** At the right, in place of the button that empties the field. */
  children?: ReactNode;
}

/** For what has to be typed to the letter: phones would write its first one large, and put words in its place. */
export const noAutocorrect = {
  autoCapitalize: 'none',
  autoCorrect: false,
  spellCheck: false,
} as const;

/** One line of a form. */
export function FormField(props: FormFieldProps) {
  const { value, onChange, placeholder, autoFocus = false, children, ...others } = props;
  const input = useRef<ComponentRef<typeof TextInput>>(null);
  useEffect(() => {
    const opening = setTimeout(() => autoFocus && input.current?.focus(), KEYBOARD_DELAY_MS);
    return () => clearTimeout(opening);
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
  // The icon lines up with the end of the row, its larger target doesn't.
  clear: { marginRight: -12 },
});
