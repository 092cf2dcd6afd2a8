import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

export function AppLogo() {
  return (
    <View style={styles.badge}>
      <Icon name="shieldKeyOutline" size={56} color={COLOR.COLOR_2550F7} />
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    width: 104,
    height: 104,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLOR.COLOR_E4F4FF,
  },
});
