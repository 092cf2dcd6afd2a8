import { toSimulatorUrl } from './simulated/network';

/** The address under which this device finds a page, a picture or a file of the phone. */
export function resolveUrl(url: string): string {
  return toSimulatorUrl(url.startsWith('/') ? `file://${url}` : url);
}
