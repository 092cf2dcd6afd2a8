import { BackHandler } from 'react-native';

/** Android's back key. The last handler registered is asked first; true ends the asking. */
export function addBackKeyListener(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}
