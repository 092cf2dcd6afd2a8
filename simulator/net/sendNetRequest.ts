import { join } from 'node:path';
import type { WebSocket } from 'ws';
import { loadParts } from '../loadParts';
import { pace } from '../world/Pace';
import type { World } from '../world/World';
import { type NetRequest, type NetResponse, Site, textResponse, Unreachable } from './Site';

let sites: readonly Site[] | undefined;

/** Sends a request from the simulated phone to the site that matches the URL. */
export async function sendNetRequest(request: NetRequest): Promise<NetResponse> {
  const { world, url } = request;
  const site = findSite(world, url);
  if (!site) {
    throw new Unreachable(`${url.origin} can't be reached`);
  }
  const isOnInternet = world.wifi.joined.device === undefined;
  const simulateLatency = async () => isOnInternet && pace(world).wait('network');
  await simulateLatency();
  const response = await site.handlers.answer?.(request);
  await simulateLatency();
  // The response is lost if the phone has left the network during the request.
  if (findSite(world, url) !== site) {
    throw new Unreachable(`The answer of ${url.origin} is lost`);
  }
  return response ?? textResponse(404, 'Only a socket answers here.');
}

/** Returns a function that connects a socket to the site that matches the URL. */
export function findSiteSocketHandler(
  world: World,
  url: URL,
): ((socket: WebSocket) => void) | undefined {
  const connect = findSite(world, url)?.handlers.connect;
  return (
    connect &&
    ((socket) => {
      world.phone.trackSocket(socket);
      connect(world, socket);
    })
  );
}

function findSite(world: World, url: URL): Site | undefined {
  sites ??= loadParts(join(__dirname, 'sites'), Site);
  if (!world.phone.online) {
    return undefined;
  }
  const { device } = world.wifi.joined;
  // On the hotspot of a device, the phone can only reach this device.
  if (device) {
    return device.site?.matchLength(url) ? device.site : undefined;
  }
  const [best] = sites
    .map((site) => ({ site, matchLength: site.matchLength(url) }))
    .filter(({ matchLength }) => matchLength > 0)
    .sort((a, b) => b.matchLength - a.matchLength);
  // Doesn't report addresses that start with 192.168., which belong to the hotspots of devices. The app may
  // contact a device before the phone has joined its hotspot.
  if (!best && !url.hostname.startsWith('192.168.')) {
    const text = `${url.host} is missing in simulator/net/sites`;
    world.events.add({ kind: 'trouble', title: 'Unknown host', text });
  }
  return best?.site;
}
