import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** A page has no host that asks for the root component: it is drawn at once. */
export function registerRoot(name: string, root: () => ComponentType): void {
  AppRegistry.registerComponent(name, root);
  AppRegistry.runApplication(name, { rootTag: document.getElementById('root') });
}
