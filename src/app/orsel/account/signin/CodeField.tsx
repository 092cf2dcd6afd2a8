import { FormField } from '@components/FormField';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface CodeFieldProps {
  value: string;
  onChange: (code: string) => void;
  placeholder: string;
  maxLength: number;
  /** What the button for a code says. */
  caption: string;
  /** A code is on its way, and no other can be had yet. */
  isSent: boolean;
  onSend: () => void;
  onSubmit: () => void;
}

/** The code from the SMS, which the phone offers above its keyboard, and the button that asks for it. */
export function CodeField(props: CodeFieldProps) {
  const { caption, isSent, onSend, onSubmit, ...field } = props;
  return (
    <FormField
      {...field}
      isNext={isSent}
      onSubmitEditing={onSubmit}
      inputMode="numeric"
      autoComplete="one-time-code"
    >
      <View style={styles.divider} />
      <Touchable style={styles.send} disabled={isSent} onPress={onSend}>
        <Text style={[textStyles.body, isSent ? styles.sent : styles.ready]}>{caption}</Text>
      </Touchable>
    </FormField>
  );
}

const styles = StyleSheet.create({
  divider: { width: 1, height: 20, backgroundColor: COLOR.COLOR_D1D1D1 },
  send: { paddingLeft: 16 },
  ready: { color: COLOR.COLOR_177CFF },
  sent: { color: COLOR.COLOR_B7B7B7 },
});
