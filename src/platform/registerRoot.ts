import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** The phone's host creates the root component under this name when it is ready. */
export function registerRoot(name: string, root: () => ComponentType): void {
  AppRegistry.registerComponent(name, root);
}
