import type { WebSocket } from 'ws';
import { findSiteSocketHandler } from '../net/sendNetRequest';
import { connectApp } from '../phone/connectApp';
import type { Worlds } from '../world/Worlds';

export function findSocketHandler(
  worlds: Worlds,
  path: string,
): ((socket: WebSocket) => void) | undefined {
  const [, id, resource, rest = ''] =
    /^\/worlds\/([\w-]+)\/(phone|net)(?:\/(.*))?$/.exec(path) ?? [];
  if (!id) {
    return undefined;
  }
  const world = worlds.get(id);
  if (resource === 'phone') {
    return (socket) => connectApp(world, socket);
  }
  // The rest of the path is the URL of the socket, with wss/ instead of wss://.
  const url = rest.replace(/^(wss?)\//, '$1://');
  return URL.canParse(url) ? findSiteSocketHandler(world, new URL(url)) : undefined;
}
