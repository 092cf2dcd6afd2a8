import { connect, type Socket } from 'node:net';
import type { WifiNetwork } from '../../wifi/Wifi';
import { facility } from '../PhoneModule';

/** Milliseconds for which an iPhone goes on sending over a link that leads nowhere any more. */
const DEAD_LINK_TIMEOUT_MS = 60_000;

interface Link {
  readonly socket: Socket;
  /** Once the phone has left it, nothing comes through. */
  readonly network: WifiNetwork;
}

/** Real connections, to whatever listens on the Wi-Fi network that the phone has joined. */
export const tcp = facility('Tcp', (world) => {
  const links = new Map<number, Link>();
  /** Android tells that a connection has broken only to who sends something. */
  const unreportedErrors = new Map<number, string>();
  const closeAll = () => {
    for (const { socket } of links.values()) {
      socket.removeAllListeners().destroy();
    }
    links.clear();
    unreportedErrors.clear();
  };
  world.onEnd(closeAll);
  world.phone.onAppStart(closeAll);

  function open(id: number, port: number) {
    const socket = connect({ port, host: 'localhost' });
    const network = world.wifi.joined;
    let reason: string | undefined;
    links.set(id, { socket, network });
    socket.on('connect', () => world.phone.emit('Tcp', 'open', { id }));
    socket.on('data', (bytes) => {
      if (network === world.wifi.joined) {
        world.phone.emit('Tcp', 'data', { id, bytes: [...bytes] });
      }
    });
    socket.on('error', ({ message }) => {
      reason = message;
    });
    socket.on('close', () => {
      links.delete(id);
      if (reason && world.phone.facts.os === 'android') {
        unreportedErrors.set(id, reason);
      } else {
        world.phone.emit('Tcp', 'close', { id, reason });
      }
    });
  }

  return {
    async connect(id, { host, port, timeout }) {
      const { phone } = world;
      if (phone.facts.os === 'ios' && !phone.hasPermission('local network')) {
        phone.emit('Tcp', 'close', { id, reason: 'No route to host' });
        // Whatever the person answers, the first attempt has failed.
        phone.requestPermission('local network');
        return;
      }
      const listening = await world.wifi.joined.device?.resolvePort?.(`${host}:${port}`);
      if (listening) {
        open(id, listening);
        return;
      }
      const reason = `connect timed out: ${host}:${port}`;
      world.clock.schedule(timeout, () => world.phone.emit('Tcp', 'close', { id, reason }));
    },
    send(id, bytes) {
      const { socket, network } = links.get(id) ?? {};
      if (network === world.wifi.joined) {
        socket?.write(Uint8Array.from(bytes));
      } else if (world.phone.facts.os === 'android') {
        socket?.destroy(new Error('Software caused connection abort'));
      } else {
        world.clock.schedule(DEAD_LINK_TIMEOUT_MS, () =>
          socket?.destroy(new Error('Operation timed out')),
        );
      }
      if (unreportedErrors.has(id)) {
        world.phone.emit('Tcp', 'close', { id, reason: unreportedErrors.get(id) });
        unreportedErrors.delete(id);
      }
    },
    close(id) {
      links.get(id)?.socket.destroy();
      if (unreportedErrors.delete(id)) {
        world.phone.emit('Tcp', 'close', { id });
      }
    },
  };
});
