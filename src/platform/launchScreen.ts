import { hide, preventAutoHideAsync } from 'expo-splash-screen';
import { Platform } from 'react-native';

/** Android's picture stays until the app hides it. On iOS the app's own takes over at once. */
export function keepLaunchScreen() {
  if (Platform.OS === 'android') {
    void preventAutoHideAsync();
  }
}

/** The native picture that covers the app until its first screen is drawn. */
export function hideLaunchScreen() {
  hide();
}
