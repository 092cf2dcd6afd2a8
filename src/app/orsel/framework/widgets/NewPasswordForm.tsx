import { Keyboard } from '@components/Keyboard';
import { PageBottomInset } from '@components/PageBottomInset';
import { PasswordCells } from '@components/PasswordCells';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { observer } from 'mobx-react';
import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePreventScreenCapture } from '../usePreventScreenCapture';
import type { NewPassword } from './NewPassword';

/** The content of a screen that sets a lock password. */
export const NewPasswordForm = observer(function NewPasswordForm({
  entry,
}: {
  entry: NewPassword;
}) {
  usePreventScreenCapture();
  return (
    <View style={styles.whole}>
      <View style={styles.content}>
        <Text style={[textStyles.title, styles.prompt]}>{entry.prompt}</Text>
        <PasswordCells count={entry.length} filled={entry.digits.length} />
      </View>
      <Keyboard onKeyPress={entry.type} onDelete={entry.removeLast} />
      <View style={{ height: useContext(PageBottomInset) }} />
    </View>
  );
});

const styles = StyleSheet.create({
  whole: { flex: 1 },
  content: { flex: 1, gap: 32, paddingTop: 48, paddingHorizontal: 20 },
  prompt: { textAlign: 'center' },
});
