import { toWorld } from './simulated/network';

/** The address under which this device finds a page, a picture or a file of the phone. */
export function reachable(address: string): string {
  return toWorld(address.startsWith('/') ? `file://${address}` : address);
}
