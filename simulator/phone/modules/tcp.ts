import { connect, type Socket } from 'node:net';
import { facility } from '../PhoneModule';

/** Real connections, to whatever listens on the Wi-Fi network that the phone has joined. */
export const tcp = facility('Tcp', (world) => {
  const sockets = new Map<number, Socket>();
  /** Android tells that a connection has broken only to who sends something. */
  const brokenUnheard = new Map<number, string>();
  const closeAll = () => {
    for (const socket of sockets.values()) {
      socket.removeAllListeners().destroy();
    }
    sockets.clear();
    brokenUnheard.clear();
  };
  world.whenItEnds(closeAll);
  world.phone.whenAppStarts(closeAll);

  function open(id: number, port: number) {
    const socket = connect({ port, host: 'localhost' });
    let reason: string | undefined;
    sockets.set(id, socket);
    socket.on('connect', () => world.phone.tell('Tcp', 'open', { id }));
    socket.on('data', (bytes) => world.phone.tell('Tcp', 'data', { id, bytes: [...bytes] }));
    socket.on('error', ({ message }) => {
      reason = message;
    });
    socket.on('close', () => {
      sockets.delete(id);
      if (reason && world.phone.facts.os === 'android') {
        brokenUnheard.set(id, reason);
      } else {
        world.phone.tell('Tcp', 'close', { id, reason });
      }
    });
  }

  return {
    async connect(id, { host, port, timeout }) {
      if (world.phone.refusedPermissions.has('local network')) {
        world.phone.tell('Tcp', 'close', { id, reason: 'No route to host' });
        return;
      }
      const listening = await world.wifi.joined.device?.listening?.(`${host}:${port}`);
      if (listening) {
        open(id, listening);
        return;
      }
      const reason = `connect timed out: ${host}:${port}`;
      world.clock.after(timeout, () => world.phone.tell('Tcp', 'close', { id, reason }));
    },
    send(id, bytes) {
      sockets.get(id)?.write(Uint8Array.from(bytes));
      if (brokenUnheard.has(id)) {
        world.phone.tell('Tcp', 'close', { id, reason: brokenUnheard.get(id) });
        brokenUnheard.delete(id);
      }
    },
    close(id) {
      sockets.get(id)?.destroy();
      if (brokenUnheard.delete(id)) {
        world.phone.tell('Tcp', 'close', { id });
      }
    },
  };
});
