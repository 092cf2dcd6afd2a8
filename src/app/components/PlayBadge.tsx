import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';

export const PlayBadge = () => (
  <View style={styles.disc}>
    <Icon name="play" size={18} color={COLOR.COLOR_WHITE} />
  </View>
);

const styles = StyleSheet.create({
  disc: {
    position: 'absolute',
    width: 25,
    height: 25,
    borderRadius: 12.5,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLOR.COLOR_666666,
  },
});
