import { AppState } from 'react-native';
import type { AppStateStatus } from './appState.types';

const known = (state: string): AppStateStatus =>
  state === 'background' || state === 'inactive' ? state : 'active';

export function addAppStateListener(handler: (state: AppStateStatus) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => handler(known(state)));
  return () => subscription.remove();
}
