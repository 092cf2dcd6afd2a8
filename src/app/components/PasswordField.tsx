import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { type ComponentProps, useState } from 'react';
import { StyleSheet } from 'react-native';
import { FormField, noAutocorrect } from './FormField';
import { Icon } from './Icon';
import { Touchable } from './Touchable';

type PasswordFieldProps = Omit<ComponentProps<typeof FormField>, 'secureTextEntry' | 'children'>;

export function PasswordField(props: PasswordFieldProps) {
  const [isVisible, setVisible] = useState(false);
  return (
    <FormField
      // The default iOS keyboard would insert curly quotes.
      keyboardType="ascii-capable"
      {...noAutocorrect}
      {...props}
      secureTextEntry={!isVisible}
    >
      <Touchable
        role="switch"
        label={strings('common.showPasswordTxt')}
        checked={isVisible}
        onPress={() => setVisible(!isVisible)}
        style={styles.eye}
      >
        <Icon name={isVisible ? 'eyeOutline' : 'eyeOffOutline'} color={COLOR.COLOR_747474} />
      </Touchable>
    </FormField>
  );
}

// Aligns the icon, not its larger touch target, with the end of the row.
const styles = StyleSheet.create({ eye: { marginRight: -10 } });
