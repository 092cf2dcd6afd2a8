import { hide, preventAutoHideAsync } from 'expo-splash-screen';
import { Platform } from 'react-native';

/**
 * Keeps Android's launch screen until `hideLaunchScreen`. On iOS, the app's own `SplashImage` replaces it.
 */
export function keepLaunchScreen() {
  if (Platform.OS === 'android') {
    void preventAutoHideAsync();
  }
}

/** Call it once the first screen is drawn. */
export function hideLaunchScreen() {
  hide();
}
