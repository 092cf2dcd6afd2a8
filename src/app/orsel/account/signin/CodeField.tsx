import { FormField } from '@components/FormField';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { SmsCode } from './SmsCode';

interface CodeFieldProps {
  sms: SmsCode;
  placeholder: string;
  maxLength: number;
  /** Label of the button that requests the SMS. */
  caption: string;
  onSend: () => Promise<void>;
  onSubmit: () => void;
}

/** A field for the code from an SMS, with a button that requests the SMS. */
export const CodeField = observer(function CodeField(props: CodeFieldProps) {
  const { sms, caption, onSend, onSubmit, ...field } = props;
  const { enteredCode, setEnteredCode, wasSentRecently } = sms;
  return (
    <FormField
      {...field}
      value={enteredCode}
      onChange={setEnteredCode}
      // Moves the focus here when an SMS has been sent.
      autoFocus={wasSentRecently}
      onSubmitEditing={onSubmit}
      inputMode="numeric"
      autoComplete="one-time-code"
    >
      <View style={styles.divider} />
      <Touchable style={styles.send} disabled={wasSentRecently} onPress={onSend}>
        <Text style={[textStyles.body, wasSentRecently ? styles.sent : styles.ready]}>
          {caption}
        </Text>
      </Touchable>
    </FormField>
  );
});

const styles = StyleSheet.create({
  divider: { width: 1, height: 20, backgroundColor: COLOR.COLOR_D1D1D1 },
  send: { paddingLeft: 16 },
  ready: { color: COLOR.COLOR_177CFF },
  sent: { color: COLOR.COLOR_B7B7B7 },
});
