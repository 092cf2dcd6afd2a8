import { BackHandler } from 'react-native';

/** Listens to Android's back button. Handlers run in reverse order of registration until one returns true. */
export function addBackKeyListener(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}
