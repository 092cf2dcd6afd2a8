import { connect, type Socket } from 'node:net';
import type { WifiNetwork } from '../../wifi/Wifi';
import { facility } from '../PhoneModule';

/** How long an iPhone tries to send over a dead connection. */
const DEAD_LINK_TIMEOUT_MS = 60_000;

interface Link {
  readonly socket: Socket;
  /** No data gets through after the phone has left this network. */
  readonly network: WifiNetwork;
}

/** Opens real TCP connections to the device whose hotspot the phone has joined. */
export const tcp = facility('Tcp', (world) => {
  const links = new Map<number, Link>();
  /** Errors by connection. Android reports a broken connection only when the app sends something. */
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
      if (reason && world.phone.properties.os === 'android') {
        unreportedErrors.set(id, reason);
      } else {
        world.phone.emit('Tcp', 'close', { id, reason });
      }
    });
  }

  return {
    async connect(id, { host, port, timeout }) {
      const { phone } = world;
      if (phone.properties.os === 'ios' && !phone.hasPermission('local network')) {
        phone.emit('Tcp', 'close', { id, reason: 'No route to host' });
        // The first attempt fails even if the user grants the permission.
        phone.requestPermission('local network');
        return;
      }
      const mappedPort = await world.wifi.joined.device?.findLocalPort?.(`${host}:${port}`);
      if (mappedPort) {
        open(id, mappedPort);
        return;
      }
      const reason = `connect timed out: ${host}:${port}`;
      world.clock.schedule(timeout, () => world.phone.emit('Tcp', 'close', { id, reason }));
    },
    send(id, bytes) {
      const { socket, network } = links.get(id) ?? {};
      if (network === world.wifi.joined) {
        socket?.write(Uint8Array.from(bytes));
      } else if (world.phone.properties.os === 'android') {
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
