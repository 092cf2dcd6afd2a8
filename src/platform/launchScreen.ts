import { hide } from 'expo-splash-screen';

/** The native picture that covers the app until its first screen is drawn. */
export function hideLaunchScreen() {
  hide();
}
