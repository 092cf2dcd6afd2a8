import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import { device } from '../device';
import { nativeModule } from '../nativeModule';
import { enterWorld, leaveWorld } from './enterWorld';
import type { PhoneCall, PhoneMessage, SimulatedPhone } from './protocol';

interface Lamp {
  light(colour: string, level?: number): Promise<string>;
  breakDown(): Promise<void>;
}

const lamp = nativeModule<Lamp, { glow: number }>('Lamp');
const phone = { os: 'ios', model: 'Test', launchProperties: {} } as SimulatedPhone;

let server: WebSocketServer;
let sockets: WebSocket[];
let paths: (string | undefined)[];

/** A phone that answers with the given function, or keeps silent. */
async function startPhone(answer: (call: PhoneCall) => PhoneMessage | undefined) {
  sockets = [];
  paths = [];
  server = new WebSocketServer({ port: 0 });
  server.on('connection', (socket, request) => {
    sockets.push(socket);
    paths.push(request.url);
    socket.send(JSON.stringify({ phone }));
    socket.on('message', (text) => {
      const message = answer(JSON.parse(String(text)));
      if (message) {
        socket.send(JSON.stringify(message));
      }
    });
  });
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  await enterWorld({ id: 'attic', simulator: `http://localhost:${port}` });
}

afterEach(() => {
  leaveWorld();
  for (const socket of sockets) {
    socket.terminate();
  }
  server.close();
});

test('calls reach the phone of the world and get their own answers, in whatever order', async () => {
  const held: PhoneCall[] = [];
  await startPhone((call) => {
    held.push(call);
    if (held.length === 2) {
      for (const { id, args } of [...held].reverse()) {
        sockets[0]?.send(JSON.stringify({ id, value: args.join() }));
      }
    }
    return undefined;
  });

  expect(await Promise.all([lamp.light('red'), lamp.light('green', 3)])).toEqual([
    'red',
    'green,3',
  ]);
  expect(held[0]).toMatchObject({ module: 'Lamp', operation: 'light', args: ['red'] });
  expect(paths).toEqual(['/worlds/attic/phone']);
  expect(device.os).toBe('ios');
});

test('a refusal comes as an error with its code', async () => {
  await startPhone(({ id }) => ({ id, error: { code: '7', message: 'No lamp' } }));

  await expect(lamp.light('red')).rejects.toMatchObject({ code: '7', message: 'No lamp' });
});

test('subscriptions end when told so, and outlive a change of worlds', async () => {
  const ended = jest.fn();
  const kept = jest.fn();
  lamp.addListener('glow', ended)();
  lamp.addListener('glow', kept);
  const glow =
    (payload: number) =>
    ({ id, args }: PhoneCall): PhoneMessage => {
      sockets[0]?.send(JSON.stringify({ module: 'Lamp', event: 'glow', payload }));
      return { id, value: args[0] };
    };

  await startPhone(glow(1));
  await lamp.light('red');
  server.close();
  await startPhone(glow(2));
  await lamp.light('red');

  expect(kept.mock.calls).toEqual([[1], [2]]);
  expect(ended).not.toHaveBeenCalled();
});

test('a lost connection fails the open calls and all later ones, and is told once', async () => {
  const complaint = jest.spyOn(console, 'error').mockImplementation();
  await startPhone(() => {
    sockets[0]?.terminate();
    return undefined;
  });

  // Nobody waits for this one.
  lamp.breakDown();
  await expect(lamp.light('red')).rejects.toThrow('does not answer');
  await expect(lamp.light('red')).rejects.toThrow('does not answer');
  expect(complaint).toHaveBeenCalledTimes(1);
});

test('a world without simulator is an error', async () => {
  const complaint = jest.spyOn(console, 'error').mockImplementation();
  await startPhone(() => undefined);
  const { port } = server.address() as AddressInfo;
  leaveWorld();
  server.close();

  await expect(enterWorld({ id: 'attic', simulator: `http://localhost:${port}` })).rejects.toThrow(
    'does not answer',
  );
  expect(complaint).toHaveBeenCalled();
});
