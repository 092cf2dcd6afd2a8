import type { Duplex } from 'node:stream';
import { createWebSocketStream, type WebSocket } from 'ws';

/**
 * Wraps a WebSocket in a stream for Aedes, which calls `read()` once and expects all data that has arrived.
 * Since Node 26, the `read()` of a stream returns only the first chunk.
 */
export function createMqttStream(socket: WebSocket): Duplex {
  const stream = createWebSocketStream(socket);
  const readChunk = stream.read.bind(stream);
  stream.read = (size) => {
    const chunks: Buffer[] = [];
    for (let chunk = readChunk(size); chunk; chunk = readChunk(size)) {
      chunks.push(chunk);
    }
    return chunks.length > 0 ? Buffer.concat(chunks) : null;
  };
  return stream;
}
