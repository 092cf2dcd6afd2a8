import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import { AppLogo } from '@orsel/framework/header/AppLogo';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

/** Covers the window while the app checks whether a user is signed in. */
export function SplashImage() {
  return (
    // Also covers the bottom inset, which lies outside the screen's own view.
    <View style={[styles.background, { bottom: -bottomInset() }]}>
      <AppLogo />
      <Text style={styles.name}>{strings('common.appName')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  background: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLOR.COLOR_2550F7,
  },
  name: { marginTop: 20, fontSize: 22, fontWeight: '600', color: COLOR.COLOR_WHITE },
});
