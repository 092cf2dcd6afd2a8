import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { type ComponentProps, useState } from 'react';
import { StyleSheet } from 'react-native';
import { FormField, noAutocorrect } from './FormField';
import { Icon } from './Icon';
import { Touchable } from './Touchable';

type PasswordFieldProps = Omit<ComponentProps<typeof FormField>, 'secureTextEntry' | 'children'>;

/** A password that nobody should read over the user's shoulder, unless the user wants to see it. */
export function PasswordField(props: PasswordFieldProps) {
  const [isVisible, setIsOpen] = useState(false);
  return (
    // An iPhone's usual keyboard bends the quotation marks.
    <FormField
      keyboardType="ascii-capable"
      {...noAutocorrect}
      {...props}
      secureTextEntry={!isVisible}
    >
      <Touchable
        role="switch"
        label={strings('common.showPasswordTxt')}
        checked={isVisible}
        onPress={() => setIsOpen(!isVisible)}
        style={styles.eye}
      >
        <Icon name={isVisible ? 'eyeOutline' : 'eyeOffOutline'} color={COLOR.COLOR_747474} />
      </Touchable>
    </FormField>
  );
}

// The icon lines up with the end of the row, its larger target doesn't.
const styles = StyleSheet.create({ eye: { marginRight: -10 } });
