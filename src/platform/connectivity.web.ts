/*
 * Takes the connectivity from the simulated phone and forwards its change events directly, without
 * remembering or comparing earlier states here.
 */
import type { Connectivity } from './connectivity.types';
import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Connectivity');

export function fetchConnectivity(): Promise<Connectivity> {
  return phone.fetch();
}

export function addConnectivityListener(handler: (state: Connectivity) => void): () => void {
  return phone.addListener('change', handler);
}
