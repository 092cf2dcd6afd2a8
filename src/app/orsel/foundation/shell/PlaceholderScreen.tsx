import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { StyleSheet, View } from 'react-native';

/** Stands where a route has no screen yet. */
export function PlaceholderScreen({ name }: { name: string }) {
  return (
    <View style={styles.whole}>
      <Text style={textStyles.detail}>{name}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
