import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface StatusSlotProps {
  /** Must be 32 high, so that the labels of all slots align. */
  picture: ReactNode;
  text?: string;
  color?: string;
  children?: ReactNode;
}

/** One value of the lock's state: a picture with a label below it. */
export function StatusSlot({ picture, text, color, children }: StatusSlotProps) {
  return (
    <View style={styles.slot}>
      {picture}
      {text !== undefined && (
        <Text style={[textStyles.detail, styles.text, color !== undefined && { color }]}>
          {text}
        </Text>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  slot: { alignItems: 'center', gap: 6 },
  text: { textAlign: 'center', lineHeight: 18 },
});
