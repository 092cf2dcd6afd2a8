import { WebSocket } from 'ws';
import { reactModule } from '../NativeModuleMock';
import { findConnectionFault } from '../network';

/** A connection on which nothing moves once it has broken off, and nobody tells. */
class Line {
  private isDead = false;

  constructor(
    readonly socket: WebSocket,
    private readonly isBroken: () => boolean,
  ) {}

  carry(work: () => void) {
    this.isDead ||= this.isBroken();
    if (!this.isDead) {
      work();
    }
  }
}

/** ReactAndroid/…/WebSocketModule.kt and React/CoreModules/RCTWebSocketModule.mm */
export const webSockets = reactModule('WebSocketModule', ({ world, simulator, emit }) => {
  const lines = new Map<number, Line>();
  world.onEnd(() => {
    for (const { socket } of lines.values()) {
      socket.terminate();
    }
  });
  const send = (id: number, content: string | Buffer) => {
    const line = lines.get(id);
    line?.carry(() => line.socket.send(content));
  };

  return {
    connect(url: string, protocols: string[] | null, _options: object, id: number) {
      const [scheme, rest] = url.split('://');
      const place = `${simulator.replace(/^http/, 'ws')}/worlds/${world.id}/net/${scheme}/${rest}`;
      const socket = new WebSocket(place, [...(protocols ?? [])]);
      const line = new Line(socket, () => findConnectionFault(world, url) !== undefined);
      lines.set(id, line);
      socket.on('open', () => emit('websocketOpen', { id, protocol: socket.protocol }));
      socket.on('message', (content: Buffer, isBinary) =>
        line.carry(() => {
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
    close: (_code: number, _reason: string, id: number) => lines.get(id)?.socket.close(),
  };
});
