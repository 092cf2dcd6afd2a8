import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Text } from './Text';
import { textStyles } from './textStyles';
import { useAnnounceForAccessibility } from './useAnnounceForAccessibility';

/** Shows a spinner and a text in place of a button while the user can only wait. */
export function WaitingBar({ title }: { title: string }) {
  useAnnounceForAccessibility(title);
  return (
    <View role="status" style={styles.bar}>
      <ActivityIndicator color={COLOR.COLOR_747474} />
      <Text style={[textStyles.body, styles.title]}>{title}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    minHeight: 48,
    borderRadius: 24,
    paddingHorizontal: 24,
    backgroundColor: COLOR.COLOR_E7E9F1,
  },
  title: { flexShrink: 1 },
});
