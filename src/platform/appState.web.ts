import type { AppStateStatus } from './appState.types';
import { simulatedFacility } from './simulated/facilities';
import { simulatedPhone } from './simulated/phone';
import type { SimulatedPhone } from './simulated/protocol';

const facility = simulatedFacility('AppState');

/** What the phone said last. On another phone the app starts anew, and so as "active". */
let last: { phone: SimulatedPhone; state: AppStateStatus } | undefined;
let follows = false;

export function currentAppState(): AppStateStatus {
  follow();
  return last?.phone === simulatedPhone() ? last.state : 'active';
}

export function addAppStateListener(handler: (state: AppStateStatus) => void): () => void {
  follow();
  return facility.addListener('change', handler);
}

function follow() {
  if (!follows) {
    follows = true;
    facility.addListener('change', (state) => {
      last = { phone: simulatedPhone(), state };
    });
  }
}
