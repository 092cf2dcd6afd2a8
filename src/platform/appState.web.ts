/*
 * Passes the simulated phone's app state changes to the handler as they are, without converting
 * any state.
 */
import type { AppStateStatus } from './appState.types';
import { simulatedFacility } from './simulated/facilities';

const facility = simulatedFacility('AppState');

export function addAppStateListener(handler: (state: AppStateStatus) => void): () => void {
  return facility.addListener('change', handler);
}
