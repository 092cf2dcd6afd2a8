import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { StyleSheet, View } from 'react-native';

/** The header of the screens on which one looks at the door: black, as they are. */
export const darkHeader: StackNavigationOptions = {
  headerBackground: () => <View style={styles.ground} />,
  headerTitleStyle: { fontFamily: 'System', fontSize: 20, color: COLOR.COLOR_WHITE },
  headerBackImage: () => (
    <View style={styles.back}>
      <Icon name="arrowLeft" size={24} color={COLOR.COLOR_WHITE} />
    </View>
  ),
};

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: COLOR.COLOR_BLACK },
  back: { width: 44, height: 44, justifyContent: 'center', marginLeft: 2 },
});
