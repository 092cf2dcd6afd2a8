import { toSimulatorUrl } from './simulated/network';

/** The address under which this device finds a page, a picture or a file of the phone. */
export function resolveUrl(address: string): string {
  return toSimulatorUrl(address.startsWith('/') ? `file://${address}` : address);
}
