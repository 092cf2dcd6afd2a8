import 'expo';
import { getRandomValues } from 'expo-crypto';
import { AppRegistry, LogBox } from 'react-native';
import { preloadEncryptionKeys } from './encryptionKey';
import { keepLaunchScreen } from './launchScreen';
import { setLaunchProperties } from './nativeLaunchProperties';
import { WaitForInsets } from './windowInsets';

/** Calls `ready` as soon as the app can use the phone. On a real phone, that is immediately. */
export function startPlatform(ready: () => void) {
  if (!globalThis.crypto) {
    // Hermes has no `crypto`, but a cipher package needs it as soon as it is imported.
    Object.assign(globalThis, { crypto: { getRandomValues } });
  }
  // In development, warnings would cover the screens. They are still in the log.
  LogBox.ignoreAllLogs();
  keepLaunchScreen();
  preloadEncryptionKeys();
  // React Native passes the launch properties to the root component only. The wrapper provider is the only
  // place that receives them earlier.
  AppRegistry.setWrapperComponentProvider((app) => {
    setLaunchProperties(app);
    return WaitForInsets;
  });
  ready();
}
