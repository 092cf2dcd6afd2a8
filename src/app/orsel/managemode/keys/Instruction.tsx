/*
 * Shows a status with an optional hint below it and announces both to screen readers.
 */
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { useAnnounceForAccessibility } from '@components/useAnnounceForAccessibility';
import { StyleSheet, View } from 'react-native';

interface InstructionProps {
  status: string;
  hint?: string;
}

export function Instruction({ status, hint = '' }: InstructionProps) {
  // Both texts go into one announcement, so the hint is read out together with its status.
  useAnnounceForAccessibility(`${status} ${hint}`);
  return (
    <View role="status" style={styles.texts}>
      <Text style={[textStyles.heading, styles.centred]}>{status}</Text>
      <Text style={[textStyles.body, styles.centred]}>{hint}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ texts: { gap: 16 }, centred: { textAlign: 'center' } });
