import 'expo';
import { getRandomValues } from 'expo-crypto';
import { AppRegistry, LogBox } from 'react-native';
import { keepLaunchScreen } from './launchScreen';
import { setLaunchProperties } from './nativeLaunchProperties';
import { preloadStorageKeys } from './storageKey';
import { WaitForInsets } from './windowInsets';

/** Calls back once the app may ask its phone anything; here that is at once. */
export function startPlatform(ready: () => void) {
  if (!globalThis.crypto) {
    // Hermes has none, and a cipher package looks for its random numbers there as it loads.
    Object.assign(globalThis, { crypto: { getRandomValues } });
  }
  // While the app is developed, warnings would lie over its screens; they are in the log as well.
  LogBox.ignoreAllLogs();
  keepLaunchScreen();
  preloadStorageKeys();
  // React Native gives the properties to the root component only. What provides the component around it is
  // the one place that sees them before.
  AppRegistry.setWrapperComponentProvider((app) => {
    setLaunchProperties(app);
    return WaitForInsets;
  });
  ready();
}
