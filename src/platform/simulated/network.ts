// The simulator serves all hosts of the simulated internet. It provides https://HOST/PATH as
// ORIGIN/worlds/ID/net/https/HOST/PATH. Files on the phone are at ORIGIN/worlds/ID/files/PATH.
import { currentWorld } from './world';

const ADDRESS = /^(https?|wss?):\/\/(.+)$/i;

/**
 * Converts a URL of the simulated world to the simulator's URL. Returns others unchanged: data: and blob:
 * URLs, and those of the simulator itself.
 */
export function toSimulatorUrl(url: string): string {
  if (url.startsWith('file://')) {
    const { id, simulator } = currentWorld();
    return `${simulator}/worlds/${id}/files${url.slice('file://'.length)}`;
  }
  const [, scheme, rest] = ADDRESS.exec(url) ?? [];
  if (!scheme || !rest || fromSimulatorUrl(url) !== url) {
    return url;
  }
  const mapped = `${networkRoot()}${scheme.toLowerCase()}/${rest}`;
  return /^ws/i.test(scheme) ? mapped.replace(/^http/, 'ws') : mapped;
}

/** Converts the simulator's URL back to the URL of the simulated world. */
export function fromSimulatorUrl(url: string): string {
  const root = networkRoot();
  const http = url.replace(/^ws/, 'http');
  if (!http.startsWith(root)) {
    return url;
  }
  const [scheme, ...rest] = http.slice(root.length).split('/');
  return `${scheme}://${rest.join('/')}`;
}

function networkRoot(): string {
  const { id, simulator } = currentWorld();
  return `${simulator}/worlds/${id}/net/`;
}
