import { PasswordField } from '@components/PasswordField';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';
import { usePreventScreenCapture } from '../usePreventScreenCapture';

/** Characters of the longest password that a Wi-Fi network can have. */
export const MAX_WIFI_PASSWORD_LENGTH = 63;

interface WifiPasswordOptions {
  title: string;
  placeholder: string;
  /** What is known or was typed before. */
  value?: string;
  cancelText?: string;
  confirmText?: string;
}

/**
 * Asks for the password of a Wi-Fi network, in a pop-up over the screen. Gives what was typed,
 * which may be empty, or nothing when the user doesn't want to go on.
 */
export function promptForWifiPassword(
  { overlays: { warnView } }: { overlays: ScreenOverlays },
  options: WifiPasswordOptions,
): Promise<string | undefined> {
  return warnView.prompt<string>((answer) => <WifiPasswordPopup {...options} answer={answer} />);
}

function WifiPasswordPopup(props: WifiPasswordOptions & { answer: (password?: string) => void }) {
  const { title, placeholder, value = '', answer } = props;
  const { cancelText = strings('common.cancelTxt') } = props;
  const { confirmText = strings('common.confirmTxt') } = props;
  const [password, setSecret] = useState(value);
  usePreventScreenCapture();
  return (
    <PopupCard label={title}>
      <View style={styles.content}>
        <Text numberOfLines={2} style={[textStyles.title, styles.title]}>
          {title}
        </Text>
        <PasswordField
          autoFocus
          placeholder={placeholder}
          maxLength={MAX_WIFI_PASSWORD_LENGTH}
          value={password}
          onChange={setSecret}
          onSubmitEditing={() => answer(password)}
        />
      </View>
      <PopupButtons
        buttons={[
          { title: cancelText, onPress: () => answer() },
          { title: confirmText, color: COLOR.COLOR_2550F7, onPress: () => answer(password) },
        ]}
      />
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  content: { gap: 8, paddingHorizontal: 20, paddingTop: 24, paddingBottom: 20 },
  title: { textAlign: 'center' },
});
