import 'expo';
import { getRandomValues } from 'expo-crypto';
import { AppRegistry, LogBox } from 'react-native';
import { preloadEncryptionKeys } from './encryptionKey';
import { keepLaunchScreen } from './launchScreen';
import { setLaunchProperties } from './nativeLaunchProperties';
import { WaitForInsets } from './windowInsets';

/** Prepares the app and calls `ready`. In a browser, the simulated phone has to connect first. */
export function startPlatform(ready: () => void) {
  if (!globalThis.crypto) {
    // Hermes has no `crypto`. Without it, importing sm-crypto throws an error.
    Object.assign(globalThis, { crypto: { getRandomValues } });
  }
  // In development, warnings would cover the screens. They are still in the log.
  LogBox.ignoreAllLogs();
  keepLaunchScreen();
  preloadEncryptionKeys();
  // This callback receives the launch properties before the first render. React Native otherwise passes them
  // only to the root component.
  AppRegistry.setWrapperComponentProvider((appParameters) => {
    setLaunchProperties(appParameters);
    return WaitForInsets;
  });
  ready();
}
