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

/** The limit of the WPA standard. */
export const MAX_WIFI_PASSWORD_LENGTH = 63;

interface WifiPasswordOptions {
  title: string;
  placeholder: string;
  value?: string;
  cancelText?: string;
  confirmText?: string;
}

/**
 * Prompts for a Wi-Fi password. Resolves with the text, which may be empty, or with undefined if the user
 * cancels.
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
  const [password, setPassword] = useState(value);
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
          onChange={setPassword}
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
