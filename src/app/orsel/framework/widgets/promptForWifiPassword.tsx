import { SecretField } from '@components/PasswordField';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';
import { useNoCapture } from '../usePreventScreenCapture';

/** Characters of the longest password that a Wi-Fi network can have. */
export const LONGEST_PASSWORD = 63;

interface SecretOptions {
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
export function askSecret(
  { overlays: { warnView } }: { overlays: ScreenOverlays },
  options: SecretOptions,
): Promise<string | undefined> {
  return warnView.ask<string>((answer) => <SecretPopup {...options} answer={answer} />);
}

function SecretPopup(props: SecretOptions & { answer: (secret?: string) => void }) {
  const { title, placeholder, value = '', answer } = props;
  const { cancelText = strings('common.cancelTxt') } = props;
  const { confirmText = strings('common.confirmTxt') } = props;
  const [secret, setSecret] = useState(value);
  useNoCapture();
  return (
    <PopupCard label={title}>
      <View style={styles.content}>
        <Text numberOfLines={2} style={[textStyles.title, styles.title]}>
          {title}
        </Text>
        <SecretField
          isNext
          placeholder={placeholder}
          maxLength={LONGEST_PASSWORD}
          value={secret}
          onChange={setSecret}
          onSubmitEditing={() => answer(secret)}
        />
      </View>
      <PopupButtons
        buttons={[
          { title: cancelText, onPress: () => answer() },
          { title: confirmText, color: COLOR.COLOR_2550F7, onPress: () => answer(secret) },
        ]}
      />
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  content: { gap: 8, paddingHorizontal: 20, paddingTop: 24, paddingBottom: 20 },
  title: { textAlign: 'center' },
});
