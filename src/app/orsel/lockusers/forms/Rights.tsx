import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { StyleSheet, View } from 'react-native';
import { rightsOf } from './d1Users';

/** Lists what a D1 lock user is allowed to do. */
export function Rights({ title, role }: { title: string; role: number }) {
  return (
    <View style={styles.rights}>
      <Text role="heading" style={textStyles.body}>
        {title}
      </Text>
      {rightsOf(role).map((right) => (
        <Text key={right} style={textStyles.detail}>
          {`•  ${right}`}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ rights: { gap: 8, paddingHorizontal: 16 } });
