import { join } from 'node:path';
import type { WebSocket } from 'ws';
import { loadParts } from '../loadParts';
import { pace } from '../world/Pace';
import type { World } from '../world/World';
import { type NetRequest, type NetResponse, Site, textResponse, Unreachable } from './Site';

let sites: readonly Site[] | undefined;

/** Sends a request of the simulated phone to whoever answers for its address. */
export async function sendNetRequest(request: NetRequest): Promise<NetResponse> {
  const { world, url } = request;
  const site = findSite(world, url);
  if (!site) {
    throw new Unreachable(`${url.origin} can't be reached`);
  }
  const isFar = world.wifi.joined.device === undefined;
  const travel = async () => isFar && pace(world).wait('way');
  await travel();
  const answer = await site.handlers.answer?.(request);
  await travel();
  // The answer finds only a phone that is still on the network from which it has asked.
  if (findSite(world, url) !== site) {
    throw new Unreachable(`The answer of ${url.origin} is lost`);
  }
  return answer ?? textResponse(404, 'Only a socket answers here.');
}

/** Who talks on a socket of the simulated phone, if anybody does. */
export function findSocket(world: World, url: URL): ((socket: WebSocket) => void) | undefined {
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
  if (device) {
    return device.site?.matchLength(url) ? device.site : undefined;
  }
  const [best] = sites
    .map((site) => ({ site, fit: site.matchLength(url) }))
    .filter(({ fit }) => fit > 0)
    .sort((a, b) => b.fit - a.fit);
  // The app may ask for a device before the phone has joined the device's network.
  if (!best && !url.hostname.startsWith('192.168.')) {
    const text = `Nobody answers for ${url.host}: see simulator/net/sites`;
    world.events.add({ kind: 'trouble', title: 'An unknown address', text });
  }
  return best?.site;
}
