import { addEventListener, fetch, type NetInfoState } from '@react-native-community/netinfo';
import type { Connectivity } from './connectivity.types';

/** The phone doesn't know its state for a moment after the start: that counts as connected. */
const plain = ({ isConnected }: NetInfoState): Connectivity => ({
  isConnected: isConnected ?? true,
});

export async function fetchConnectivity(): Promise<Connectivity> {
  return plain(await fetch());
}

export function addConnectivityListener(handler: (state: Connectivity) => void): () => void {
  return addEventListener((state) => handler(plain(state)));
}
