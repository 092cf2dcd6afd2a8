import { toSimulatorUrl } from './simulated/network';

/** Returns the simulator's URL for a web URL or a file on the simulated phone. */
export function resolveUrl(url: string): string {
  return toSimulatorUrl(url.startsWith('/') ? `file://${url}` : url);
}
