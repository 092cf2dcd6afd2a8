import type { IncomingMessage, ServerResponse } from 'node:http';
import type { WorldEvent } from '../world/EventLog';
import type { World } from '../world/World';

/** Streams the world's events to the panel as server-sent events: first the stored ones, then new ones. */
export function streamEvents(world: World, request: IncomingMessage, response: ServerResponse) {
  const send = (event: WorldEvent) =>
    response.write(`id: ${event.id}\ndata: ${JSON.stringify(event)}\n\n`);
  response.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
  response.write('retry: 300\n\n');
  // After a lost connection, the browser sends the ID of the last event that it received.
  const lastReceivedId = Number(request.headers['last-event-id'] ?? 0);
  for (const event of world.events.all()) {
    if (event.id > lastReceivedId) {
      send(event);
    }
  }
  // Sends new events until the connection closes.
  request.on('close', world.events.listen(send));
  world.onEnd(() => response.end());
  return undefined;
}
