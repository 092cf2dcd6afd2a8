import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import { answerHttp } from './http/answerHttp';
import { findSocketHandler } from './http/findSocketHandler';
import { isLocalRequest } from './http/localRequests';
import type { PaceName } from './world/Pace';
import { Worlds } from './world/Worlds';

interface Options {
  /** 0 takes any free one. */
  readonly port: number;
  /** Where the app runs that the page for people shows. */
  readonly app?: string;
  /** With which its worlds begin. */
  readonly pace?: PaceName;
}

export interface Simulator {
  readonly origin: string;
  readonly worlds: Worlds;
  close(): Promise<void>;
}

export class PortTaken extends Error {
  constructor(port: number) {
    super(`Port ${port} is taken.`);
  }
}

export async function startSimulator({ port, app = '', pace }: Options): Promise<Simulator> {
  const worlds = new Worlds(pace);
  const server = createServer((request, response) =>
    answerHttp({ worlds, app }, request, response),
  );
  const sockets = new WebSocketServer({ noServer: true });

  server.on('upgrade', (request, socket, head) => {
    const talk = isLocalRequest(request) && findSocketHandler(worlds, request.url ?? '');
    if (talk) {
      sockets.handleUpgrade(request, socket, head, talk);
    } else {
      socket.destroy();
    }
  });

  await new Promise<void>((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) =>
      reject(error.code === 'EADDRINUSE' ? new PortTaken(port) : error),
    );
    server.listen(port, 'localhost', resolve);
  });

  return {
    origin: `http://localhost:${(server.address() as AddressInfo).port}`,
    worlds,
    close() {
      worlds.endAll();
      for (const client of sockets.clients) {
        client.terminate();
      }
      const closed = new Promise<void>((resolve) => server.close(() => resolve()));
      server.closeAllConnections();
      return closed;
    },
  };
}
