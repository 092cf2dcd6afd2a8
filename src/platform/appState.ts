import { AppState } from 'react-native';
import type { AppStateStatus } from './appState.types';

/** React Native's other states, such as "unknown", count as active. */
const toStatus = (state: string): AppStateStatus =>
  state === 'background' || state === 'inactive' ? state : 'active';

export function addAppStateListener(handler: (state: AppStateStatus) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => handler(toStatus(state)));
  return () => subscription.remove();
}
