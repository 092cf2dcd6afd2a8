import { BottomSheet } from '@components/BottomSheet';
import { Icon } from '@components/Icon';
import { Keyboard } from '@components/Keyboard';
import { PasswordCells } from '@components/PasswordCells';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { usePreventScreenCapture } from '../usePreventScreenCapture';
import type { PasswordEntry } from './PasswordEntry';

interface PasswordSheetProps {
  title: string;
  entry: PasswordEntry;
  onKeyPress: (key: string) => void;
  onDelete: () => void;
  onClose: () => void;
}

/** The keypad for the password of a lock or of one of its users. */
export const PasswordSheet = observer(function PasswordSheet(props: PasswordSheetProps) {
  const { title, entry, onKeyPress, onDelete, onClose } = props;
  usePreventScreenCapture();
  return (
    <BottomSheet label={title} dim={0.5} style={styles.sheet}>
      <View style={styles.head}>
        <Touchable label={strings('common.cancelTxt')} onPress={onClose}>
          <Icon name="close" />
        </Touchable>
        <Text style={[textStyles.title, styles.title]}>{title}</Text>
      </View>
      <View style={styles.cells}>
        <PasswordCells filled={entry.digits.length} />
      </View>
      <Keyboard onKeyPress={onKeyPress} onDelete={onDelete} />
    </BottomSheet>
  );
});

const styles = StyleSheet.create({
  // The keypad's ground, down to the lower edge.
  sheet: { backgroundColor: COLOR.background },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: 4,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: COLOR.COLOR_E7E7E7,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  // As far from the right edge as the icon makes it from the left.
  title: { flex: 1, textAlign: 'center', paddingVertical: 12, paddingRight: 44 },
  cells: { paddingTop: 8, paddingBottom: 24, backgroundColor: COLOR.COLOR_WHITE },
});
