import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** Registers the root component. The native app renders it when it is ready. */
export function registerRoot(name: string, root: () => ComponentType): void {
  AppRegistry.registerComponent(name, root);
}
