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

/** Starts a phone that answers each call with the result of `respond`, or not at all if that is undefined. */
async function startPhone(respond: (call: PhoneCall) => PhoneMessage | undefined) {
  sockets = [];
  paths = [];
  server = new WebSocketServer({ port: 0 });
  server.on('connection', (socket, request) => {
    sockets.push(socket);
    paths.push(request.url);
    socket.send(JSON.stringify({ phone }));
    socket.on('message', (text) => {
      const message = respond(JSON.parse(String(text)));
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

test('sends calls to the phone of the current world and accepts responses in any order', async () => {
  const calls: PhoneCall[] = [];
  await startPhone((call) => {
    calls.push(call);
    if (calls.length === 2) {
      for (const { id, args } of [...calls].reverse()) {
        sockets[0]?.send(JSON.stringify({ id, value: args.join() }));
      }
    }
    return undefined;
  });

  expect(await Promise.all([lamp.light('red'), lamp.light('green', 3)])).toEqual([
    'red',
    'green,3',
  ]);
  expect(calls[0]).toMatchObject({ module: 'Lamp', operation: 'light', args: ['red'] });
  expect(paths).toEqual(['/worlds/attic/phone']);
  expect(device.os).toBe('ios');
});

test('rejects with the error code from the phone', async () => {
  await startPhone(({ id }) => ({ id, error: { code: '7', message: 'No lamp' } }));

  await expect(lamp.light('red')).rejects.toMatchObject({ code: '7', message: 'No lamp' });
});

test('notifies listeners in the next world too, unless they have unsubscribed', async () => {
  const removedListener = jest.fn();
  const keptListener = jest.fn();
  lamp.addListener('glow', removedListener)();
  lamp.addListener('glow', keptListener);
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

  expect(keptListener.mock.calls).toEqual([[1], [2]]);
  expect(removedListener).not.toHaveBeenCalled();
});

test('rejects pending and later calls after a lost connection, but logs the loss only once', async () => {
  const consoleError = jest.spyOn(console, 'error').mockImplementation();
  await startPhone(() => {
    sockets[0]?.terminate();
    return undefined;
  });

  // A call that isn't awaited must not cause an unhandled rejection.
  lamp.breakDown();
  await expect(lamp.light('red')).rejects.toThrow("doesn't respond");
  await expect(lamp.light('red')).rejects.toThrow("doesn't respond");
  expect(consoleError).toHaveBeenCalledTimes(1);
});

test('fails if the simulator is not running', async () => {
  const consoleError = jest.spyOn(console, 'error').mockImplementation();
  await startPhone(() => undefined);
  const { port } = server.address() as AddressInfo;
  leaveWorld();
  server.close();

  await expect(enterWorld({ id: 'attic', simulator: `http://localhost:${port}` })).rejects.toThrow(
    "doesn't respond",
  );
  expect(consoleError).toHaveBeenCalled();
});
