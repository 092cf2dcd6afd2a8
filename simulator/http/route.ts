import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { handleActionRequest } from '../actions/runAction';
import { contentTypeHeader } from '../net/contentTypeHeader';
import { jsonResponse, type NetResponse, textResponse } from '../net/Site';
import { sendNetRequest } from '../net/sendNetRequest';
import type { World } from '../world/World';
import type { Worlds } from '../world/Worlds';
import { describeWorld } from './describeWorld';
import { streamEvents } from './streamEvents';
import { withBridge } from './withBridge';

export interface ServerContext {
  readonly worlds: Worlds;
  /** URL of the app. */
  readonly app: string;
}

/** Returns the path of a panel file, or of the script that is added to every simulated web page. */
function findStaticFile(path: string): string | undefined {
  if (path === '/pageBridge.js') {
    return join(__dirname, '../../src/platform/simulated/pageBridge.js');
  }
  const [, name] = /^\/panel\/(\w+\.(?:js|css))$/.exec(path) ?? [];
  return path === '/' || name ? join(__dirname, '../panel', name ?? 'index.html') : undefined;
}

/** Returns the response, or undefined for an event stream, which writes its response itself. */
export async function route(
  { worlds, app }: ServerContext,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<NetResponse | undefined> {
  const { pathname, search } = new URL(request.url ?? '/', 'http://localhost');
  const file = findStaticFile(pathname);
  if (file) {
    return { status: 200, headers: contentTypeHeader(file), body: await readFile(file) };
  }
  const [, id, resource = '', rest = ''] =
    /^\/worlds\/([\w-]+)(?:\/(\w+)(?:\/(.*))?)?$/.exec(pathname) ?? [];
  if (!id) {
    return textResponse(404, 'There is nothing here.');
  }
  const world = worlds.get(id);
  switch (`${request.method} ${resource}`) {
    // The URL ends after the ID of the world.
    case 'GET ':
      return jsonResponse({ app, ...describeWorld(world) });
    case 'GET events':
      return streamEvents(world, request, response);
    case 'GET log':
      return textResponse(200, world.phone.log.join('\n'));
    case 'GET files':
      return phoneFile(world, `/${decodeURIComponent(rest)}`);
    case 'POST actions':
      return handleActionRequest(world, rest, String(await readBody(request)));
    default:
      return resource === 'net'
        ? forwardToNetwork(world, request, rest + search)
        : textResponse(404, 'There is nothing here.');
  }
}

function phoneFile({ phone: { files } }: World, path: string): NetResponse {
  return files.isFile(path)
    ? { status: 200, headers: contentTypeHeader(path), body: files.read(path) }
    : textResponse(404, `There is no file ${path} on the phone.`);
}

async function forwardToNetwork(world: World, request: IncomingMessage, path: string) {
  // In the path, the URL starts with https/ instead of https://.
  const url = path.replace(/^(https?)\//, '$1://');
  if (!URL.canParse(url)) {
    return textResponse(400, `"${url}" is no address.`);
  }
  const response = await sendNetRequest({
    world,
    method: request.method ?? 'GET',
    url: new URL(url),
    headers: Object.fromEntries(
      Object.entries(request.headers).map(([name, value]) => [name, value?.toString()]),
    ),
    body: await readBody(request),
  });
  return withBridge(response);
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) {
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}
