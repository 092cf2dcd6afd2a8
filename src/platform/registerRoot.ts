import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** Registers the root component, which the native app then renders. */
export function registerRoot(name: string, root: () => ComponentType): void {
  AppRegistry.registerComponent(name, root);
}
