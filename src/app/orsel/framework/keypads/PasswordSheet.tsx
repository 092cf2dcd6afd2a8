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

/** A keypad for the password of a lock or of a lock user. */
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
  // Extends the background of the keypad to the bottom of the screen.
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
  // The right padding equals the width of the close button, to center the title.
  title: { flex: 1, textAlign: 'center', paddingVertical: 12, paddingRight: 44 },
  cells: { paddingTop: 8, paddingBottom: 24, backgroundColor: COLOR.COLOR_WHITE },
});
