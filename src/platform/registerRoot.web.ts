import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** A page has no host that asks for the root component: it is drawn at once. */
export function registerRoot(name: string, root: () => ComponentType): void {
  AppRegistry.registerComponent(name, root);
  // A finger pulls the list or page that a picture lies on; a mouse would pull the picture itself.
  document.addEventListener('dragstart', (event) => event.preventDefault());
  AppRegistry.runApplication(name, { rootTag: document.getElementById('root') });
}
