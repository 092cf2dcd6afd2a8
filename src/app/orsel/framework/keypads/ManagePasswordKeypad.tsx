import { Icon } from '@components/Icon';
import { Keyboard } from '@components/Keyboard';
import { PasswordCells } from '@components/PasswordCells';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { useAnnounceForAccessibility } from '@components/useAnnounceForAccessibility';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { bottomInset, topInset } from '@orsel/foundation/screen/ScreenUtils';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { Animated, StyleSheet, View } from 'react-native';
import { usePreventScreenCapture } from '../usePreventScreenCapture';
import type { PasswordEntry } from './PasswordEntry';

interface ManagePasswordKeypadProps {
  lockSn: string;
  /** The name of this phone on the display of the lock. */
  markStr: string;
  length: number;
  entry: PasswordEntry;
  onKeyPress: (key: string) => void;
  onDelete: () => void;
  onClose: () => void;
}

/** A full-screen keypad for the management password of the connected lock. */
export const ManagePasswordKeypad = observer(function ManagePasswordKeypad(
  props: ManagePasswordKeypadProps,
) {
  const { lockSn, markStr, length, entry, onKeyPress, onDelete, onClose } = props;
  const title = strings('common.lockEnterManageModePopVerifyPasswordTitle');
  const opacity = useEnterExitAnimation();
  const prompt = strings('common.lockEnterManageModePopConnectContent', { lockSn });
  useAnnounceForAccessibility(prompt);
  usePreventScreenCapture();
  return (
    <Animated.View role="dialog" aria-modal aria-label={title} style={[styles.whole, { opacity }]}>
      <View style={[styles.head, { paddingTop: topInset() }]}>
        <Text style={[textStyles.title, styles.title]}>{title}</Text>
        <Touchable label={strings('common.cancelTxt')} onPress={onClose}>
          <Icon name="close" />
        </Touchable>
      </View>
      <View style={styles.content}>
        <Text style={[textStyles.body, styles.centered]}>{prompt}</Text>
        <PasswordCells count={length} filled={entry.digits.length} />
        <Text style={[textStyles.detail, styles.centered]}>
          {strings('common.lockEnterManageModePopPhoneMarkTitle')}
          <Text style={styles.mark}>{markStr}</Text>
        </Text>
      </View>
      <Keyboard onKeyPress={onKeyPress} onDelete={onDelete} />
      <View style={{ height: bottomInset() }} />
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  whole: { ...StyleSheet.absoluteFill, backgroundColor: COLOR.background },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: 4,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  // The left padding equals the width of the close button, to center the title.
  title: { flex: 1, textAlign: 'center', paddingLeft: 44 },
  content: { flex: 1, gap: 28, paddingTop: 32, paddingHorizontal: 20 },
  centered: { textAlign: 'center' },
  mark: { color: COLOR.COLOR_2550F7, fontWeight: '700' },
});
