import { hide, preventAutoHideAsync } from 'expo-splash-screen';
import { Platform } from 'react-native';

/**
 * Keeps Android's launch screen until `hideLaunchScreen`. iOS hides its own at the first render, so the app
 * shows `SplashImage` there.
 */
export function keepLaunchScreen() {
  if (Platform.OS === 'android') {
    void preventAutoHideAsync();
  }
}

/** Call it when the first screen has been drawn. */
export function hideLaunchScreen() {
  hide();
}
