// The browser reaches the simulated internet by way of the simulator, which plays every host:
// https://HOST/PATH stands there under ORIGIN/worlds/ID/net/https/HOST/PATH. Hosts in settings and
// answers stay real-looking, and pages of different hosts keep different paths. The phone's own
// files are read under ORIGIN/worlds/ID/files/PATH.
import { currentWorld } from './world';

const ADDRESS = /^(https?|wss?):\/\/(.+)$/i;

/** Where the browser finds an address of the world. Others (data:, blob:) stay as they are. */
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

/** The address in the world that the browser's address stands for. */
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
