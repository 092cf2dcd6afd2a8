import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

/** Title with the lock's requirements for the network. */
export function WifiRequirements({ title }: { title: string }) {
  return (
    <View style={styles.texts}>
      <Text role="heading" style={[textStyles.title, styles.centred]}>
        {title}
      </Text>
      <Text style={[textStyles.detail, styles.centred]}>此设备只能连接到 2.4GHz Wi-Fi</Text>
      <Text style={[textStyles.detail, styles.centred, styles.warning]}>
        {'不支持 5GHz Wi-Fi \n不支持超强加密方式（WPA3） Wi-Fi '}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  texts: { gap: 8, paddingVertical: 8 },
  centred: { textAlign: 'center' },
  warning: { color: COLOR.COLOR_DA1111, fontWeight: '700' },
});
