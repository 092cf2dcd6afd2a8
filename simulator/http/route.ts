import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { runAction } from '../actions/runAction';
import { contentType } from '../net/contentType';
import { jsonAnswer, type NetAnswer, textAnswer } from '../net/Site';
import { reach } from '../net/sendNetRequest';
import type { World } from '../world/World';
import type { Worlds } from '../world/Worlds';
import { describeWorld } from './describeWorld';
import { streamEvents } from './streamEvents';
import { withBridge } from './withBridge';

/** What one simulator serves. */
export interface House {
  readonly worlds: Worlds;
  /** Where the app runs. */
  readonly app: string;
}

/** The files of the page for people, and what every web page on the phone finds around it. */
function ownFile(path: string): string | undefined {
  if (path === '/pageBridge.js') {
    return join(__dirname, '../../src/platform/simulated/pageBridge.js');
  }
  const [, name] = /^\/panel\/(\w+\.(?:js|css))$/.exec(path) ?? [];
  return path === '/' || name ? join(__dirname, '../panel', name ?? 'index.html') : undefined;
}

/** Finds what a request is for. Nothing is given back when the response is a stream. */
export async function route(
  { worlds, app }: House,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<NetAnswer | undefined> {
  const { pathname, search } = new URL(request.url ?? '/', 'http://localhost');
  const file = ownFile(pathname);
  // Read anew for each request, so that a change shows at once.
  if (file) {
    return { status: 200, headers: contentType(file), body: await readFile(file) };
  }
  const [, id, place = '', rest = ''] =
    /^\/worlds\/([\w-]+)(?:\/(\w+)(?:\/(.*))?)?$/.exec(pathname) ?? [];
  if (!id) {
    return textAnswer(404, 'There is nothing here.');
  }
  const world = worlds.get(id);
  switch (`${request.method} ${place}`) {
    case 'GET ':
      return jsonAnswer({ app, ...describeWorld(world) });
    case 'GET events':
      return streamEvents(world, request, response);
    case 'GET log':
      return textAnswer(200, world.phone.log.join('\n'));
    case 'GET files':
      return phoneFile(world, `/${decodeURIComponent(rest)}`);
    case 'POST actions':
      return runAction(world, rest, String(await bodyOf(request)));
    default:
      return place === 'net'
        ? toNetwork(world, request, rest + search)
        : textAnswer(404, 'There is nothing here.');
  }
}

function phoneFile({ phone: { files } }: World, path: string): NetAnswer {
  return files.isFile(path)
    ? { status: 200, headers: contentType(path), body: files.read(path) }
    : textAnswer(404, `There is no file ${path} on the phone.`);
}

async function toNetwork(world: World, request: IncomingMessage, path: string) {
  const address = path.replace(/^(https?)\//, '$1://');
  if (!URL.canParse(address)) {
    return textAnswer(400, `"${address}" is no address.`);
  }
  const answer = await reach({
    world,
    method: request.method ?? 'GET',
    address: new URL(address),
    headers: Object.fromEntries(
      Object.entries(request.headers).map(([name, value]) => [name, value?.toString()]),
    ),
    body: await bodyOf(request),
  });
  return withBridge(answer);
}

async function bodyOf(request: IncomingMessage): Promise<Buffer> {
  const pieces: Buffer[] = [];
  for await (const piece of request) {
    pieces.push(piece);
  }
  return Buffer.concat(pieces);
}
