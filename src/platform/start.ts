import { getRandomValues } from 'expo-crypto';
import { AppRegistry } from 'react-native';
import { keepLaunchProperties } from './appParameters';

/** Calls back once the app may ask its phone anything; here that is at once. */
export function startPlatform(ready: () => void) {
  if (!globalThis.crypto) {
    // Hermes has none, and a cipher package looks for its random numbers there as it loads.
    Object.assign(globalThis, { crypto: { getRandomValues } });
  }
  AppRegistry.setWrapperComponentProvider(keepLaunchProperties);
  ready();
}
