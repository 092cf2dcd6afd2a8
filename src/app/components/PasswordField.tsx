import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { type ComponentProps, useState } from 'react';
import { StyleSheet } from 'react-native';
import { FormField, literal } from './FormField';
import { Icon } from './Icon';
import { Touchable } from './Touchable';

type SecretFieldProps = Omit<ComponentProps<typeof FormField>, 'secureTextEntry' | 'children'>;

/** A password that nobody should read over the user's shoulder, unless the user wants to see it. */
export function SecretField(props: SecretFieldProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    // An iPhone's usual keyboard bends the quotation marks.
    <FormField keyboardType="ascii-capable" {...literal} {...props} secureTextEntry={!isOpen}>
      <Touchable
        role="switch"
        label={strings('common.showPasswordTxt')}
        checked={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={styles.eye}
      >
        <Icon name={isOpen ? 'eyeOutline' : 'eyeOffOutline'} color={COLOR.COLOR_747474} />
      </Touchable>
    </FormField>
  );
}

// The icon lines up with the end of the row, its larger target doesn't.
const styles = StyleSheet.create({ eye: { marginRight: -10 } });
