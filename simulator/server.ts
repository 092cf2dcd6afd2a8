/*
 * Runs the simulator's HTTP and WebSocket server on localhost. Plain requests go to `answerHttp`,
 * and upgrade requests to the handler that `findSocketHandler` picks for their URL. Both use the
 * same `Worlds`, which `close` ends before it cuts the connections.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import { answerHttp } from './http/answerHttp';
import { findSocketHandler } from './http/findSocketHandler';
import { isLocalRequest } from './http/localRequests';
import type { PaceName } from './world/Pace';
import { Worlds } from './world/Worlds';

interface Options {
  /** 0 selects a free port. */
  readonly port: number;
  /** URL of the app, which the panel embeds. */
  readonly app?: string;
  /** Response speed of new worlds. */
  readonly pace?: PaceName;
}

export interface Simulator {
  readonly origin: string;
  readonly worlds: Worlds;
  close(): Promise<void>;
}

export class PortTakenError extends Error {
  constructor(port: number) {
    super(`Port ${port} is taken.`);
  }
}

export async function startSimulator({ port, app = '', pace }: Options): Promise<Simulator> {
  const worlds = new Worlds(pace);
  const server = createServer((request, response) =>
    answerHttp({ worlds, app }, request, response),
  );
  // `noServer` leaves upgrades to the listener below, which can refuse one before the handshake.
  const sockets = new WebSocketServer({ noServer: true });

  server.on('upgrade', (request, socket, head) => {
    const handleSocket = isLocalRequest(request) && findSocketHandler(worlds, request.url ?? '');
    if (handleSocket) {
      sockets.handleUpgrade(request, socket, head, handleSocket);
    } else {
      socket.destroy();
    }
  });

  await new Promise<void>((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) =>
      reject(error.code === 'EADDRINUSE' ? new PortTakenError(port) : error),
    );
    server.listen(port, 'localhost', resolve);
  });

  // If `port` is 0, only `address()` tells which port was chosen.
  return {
    origin: `http://localhost:${(server.address() as AddressInfo).port}`,
    worlds,
    close() {
      worlds.endAll();
      for (const client of sockets.clients) {
        client.terminate();
      }
      // `server.close` waits for open connections, so they are cut before its promise is awaited.
      // `closeAllConnections` leaves out upgraded sockets, which is why the loop terminates those.
      const closed = new Promise<void>((resolve) => server.close(() => resolve()));
      server.closeAllConnections();
      return closed;
    },
  };
}
