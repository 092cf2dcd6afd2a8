import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { StyleSheet, View } from 'react-native';

/** Black header for the screens that show the door. */
export const darkHeader: StackNavigationOptions = {
  headerBackground: () => <View style={styles.background} />,
  headerTitleStyle: { fontFamily: 'System', fontSize: 20, color: COLOR.COLOR_WHITE },
  headerBackImage: () => (
    <View style={styles.back}>
      <Icon name="arrowLeft" size={24} color={COLOR.COLOR_WHITE} />
    </View>
  ),
};

const styles = StyleSheet.create({
  background: { flex: 1, backgroundColor: COLOR.COLOR_BLACK },
  back: { width: 44, height: 44, justifyContent: 'center', marginLeft: 2 },
});
