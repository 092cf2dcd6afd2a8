import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

export function LoadingIndicator({ message }: { message: string }) {
  return (
    <PopupCard label={message} style={styles.frame}>
      <View role="progressbar" style={styles.content}>
        <ActivityIndicator size="large" color={COLOR.COLOR_2550F7} />
        <Text style={[textStyles.detail, styles.message]}>{message}</Text>
      </View>
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  frame: { width: 'auto', minWidth: 140, maxWidth: '70%' },
  content: { alignItems: 'center', paddingHorizontal: 20, paddingVertical: 20, gap: 12 },
  message: { textAlign: 'center' },
});
