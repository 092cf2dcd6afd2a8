import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** Registers the root component and renders it. On phones, the native app renders it. */
export function registerRoot(name: string, root: () => ComponentType): void {
  AppRegistry.registerComponent(name, root);
  // Otherwise the mouse would drag a picture instead of pulling the list that contains it.
  document.addEventListener('dragstart', (event) => event.preventDefault());
  AppRegistry.runApplication(name, { rootTag: document.getElementById('root') });
}
