import type { IncomingMessage, ServerResponse } from 'node:http';
import type { WorldEvent } from '../world/EventLog';
import type { World } from '../world/World';

/** Tells a page all events of a world, from the oldest kept one on. */
export function streamEvents(world: World, request: IncomingMessage, response: ServerResponse) {
  const tell = (event: WorldEvent) =>
    response.write(`id: ${event.id}\ndata: ${JSON.stringify(event)}\n\n`);
  response.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
  response.write('retry: 300\n\n');
  // A page that was cut off names the last event that it saw.
  const seen = Number(request.headers['last-event-id'] ?? 0);
  for (const event of world.events.all()) {
    if (event.id > seen) {
      tell(event);
    }
  }
  request.on('close', world.events.listen(tell));
  world.onEnd(() => response.end());
  return undefined;
}
