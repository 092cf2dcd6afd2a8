import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

export function DontRemindCheckbox({ onChange }: { onChange: (isChecked: boolean) => void }) {
  const [checked, setChecked] = useState(false);
  const toggle = () => {
    setChecked(!checked);
    onChange(!checked);
  };
  return (
    <Touchable role="checkbox" checked={checked} onPress={toggle} style={styles.row}>
      <Icon
        name={checked ? 'checkboxMarked' : 'checkboxBlankOutline'}
        size={20}
        color={COLOR.COLOR_2550F7}
      />
      <Text style={textStyles.detail}>{strings('lockDetailPage.noRemindTip')}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: 8 } });
