import { Keyboard } from '@components/Keyboard';
import { PasswordCells } from '@components/PasswordCells';
import { strings } from '@orsel/i18n/strings';
import { View } from 'react-native';
import type { Examples } from '../Example';

export const keypads: Examples = {
  'Management password': (screen) =>
    screen.showEnterManageKeyboard({ lockSn: '22****A7F3', markStr: '9C4E' }),
  'Lock password': (screen) =>
    screen.showKeyboard({ title: strings('generalLockAddLockUserPage.userPasswordTip') }),
  'Keypad only': (screen) => (
    <View style={{ flex: 1, justifyContent: 'flex-end', gap: 40 }}>
      <View style={{ paddingHorizontal: 20 }}>
        <PasswordCells count={6} filled={2} />
      </View>
      <Keyboard
        onKeyPress={(key) => screen.showHUDMessage(key)}
        onDelete={() => screen.showHUDMessage('onDelete')}
        onClear={() => screen.showHUDMessage('onClear')}
      />
      <Keyboard keyboardType="decimal-pad" onKeyPress={(key) => screen.showHUDMessage(key)} />
    </View>
  ),
};
