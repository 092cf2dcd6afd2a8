import { WebSocket } from 'ws';
import { reactModule } from '../NativeModuleMock';
import { findConnectionFault } from '../network';

/**
 * A WebSocket of the app. After a simulated connection fault, it silently drops all messages, even when the
 * fault has been cleared. The app must open a new connection.
 */
class Connection {
  private isBroken = false;

  constructor(
    readonly socket: WebSocket,
    private readonly hasFault: () => boolean,
  ) {}

  runUnlessBroken(callback: () => void) {
    this.isBroken ||= this.hasFault();
    if (!this.isBroken) {
      callback();
    }
  }
}

/**
 * Mocks React Native's WebSocket module (ReactAndroid/…/WebSocketModule.kt,
 * React/CoreModules/RCTWebSocketModule.mm).
 */
export const webSockets = reactModule('WebSocketModule', ({ world, simulatorOrigin, emit }) => {
  const connections = new Map<number, Connection>();
  world.onEnd(() => {
    for (const { socket } of connections.values()) {
      socket.terminate();
    }
  });
  const send = (id: number, content: string | Buffer) => {
    const connection = connections.get(id);
    connection?.runUnlessBroken(() => connection.socket.send(content));
  };

  return {
    connect(url: string, protocols: string[] | null, _options: object, id: number) {
      const [scheme, rest] = url.split('://');
      const address = `${simulatorOrigin.replace(/^http/, 'ws')}/worlds/${world.id}/net/${scheme}/${rest}`;
      const socket = new WebSocket(address, [...(protocols ?? [])]);
      const connection = new Connection(
        socket,
        () => findConnectionFault(world, url) !== undefined,
      );
      connections.set(id, connection);
      socket.on('open', () => emit('websocketOpen', { id, protocol: socket.protocol }));
      socket.on('message', (content: Buffer, isBinary) =>
        connection.runUnlessBroken(() => {
          const [type, data] = isBinary
            ? ['binary', content.toString('base64')]
            : ['text', String(content)];
          emit('websocketMessage', { id, type, data });
        }),
      );
      socket.on('error', ({ message }) => emit('websocketFailed', { id, message }));
      socket.on('close', (code, reason) =>
        emit('websocketClosed', { id, code, reason: String(reason) }),
      );
    },
    send: (text: string, id: number) => send(id, text),
    sendBinary: (base64: string, id: number) => send(id, Buffer.from(base64, 'base64')),
    close: (_code: number, _reason: string, id: number) => connections.get(id)?.socket.close(),
  };
});
