import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { createMqttStream } from '@simulator/net/createMqttStream';
import { Aedes, type Client } from 'aedes';
import { WebSocketServer } from 'ws';
import { openMqtt } from './mqtt';
import { setWorld } from './simulated/world';

const options = { host: 'broker.example', port: 80, clientId: 'phone', userName: 'me' };

let broker: Aedes;
let server: WebSocketServer;

beforeAll(async () => {
  broker = await Aedes.createBroker();
  broker.authenticate = (_client, user, password, callback) =>
    callback(null, user === 'me' && String(password) === 'secret');
  server = new WebSocketServer({ port: 0 });
  server.on('connection', (socket, request) => broker.handle(createMqttStream(socket), request));
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  setWorld({ id: 'attic', simulator: `http://localhost:${port}` });
});

afterAll(() => {
  server.close();
  broker.close();
});

test('publishes only while connected, and receives messages without subscribing', async () => {
  const message = new Promise((resolve) => {
    const connection = openMqtt(
      { ...options, password: 'secret' },
      {
        onConnected: () => expect(connection.publish('lamp', 0, 'on')).toBe(true),
        onDisconnected: () => undefined,
        onMessage: (topic, text) => {
          connection.close();
          resolve([topic, text]);
        },
      },
    );
    expect(connection.publish('lamp', 0, 'too early')).toBe(false);
  });
  const received = new Promise<[text: string, from: Client | null]>((resolve) => {
    broker.on('publish', ({ topic, payload }, from) => {
      if (topic === 'lamp') {
        resolve([String(payload), from]);
      }
    });
  });

  const [text, from] = await received;
  expect(text).toBe('on');
  from?.publish({ topic: 'phone', payload: 'thanks', qos: 0, retain: false } as never, () => {});
  expect(await message).toEqual(['phone', 'thanks']);
});

test('reconnects if the broker refuses the login because it is still starting', async () => {
  // 3: the server is unavailable.
  const startingUp = Object.assign(new Error('starting'), { returnCode: 3 });
  jest
    .spyOn(broker, 'authenticate')
    .mockImplementationOnce((_client, _user, _password, callback) => callback(startingUp, null));
  const refusals: unknown[] = [];
  await new Promise<void>((resolve) => {
    const connection = openMqtt(
      { ...options, password: 'secret' },
      {
        onConnected: () => {
          connection.close();
          resolve();
        },
        onDisconnected: (reason) => refusals.push(reason),
        onMessage: () => undefined,
      },
    );
  });

  expect(refusals).toMatchObject([{ code: 3 }]);
});

test('reports why the broker refused the login', async () => {
  const failure = await new Promise((resolve) => {
    const connection = openMqtt(
      { ...options, password: 'wrong' },
      {
        onConnected: () => undefined,
        onDisconnected: (reason) => {
          connection.close();
          resolve(reason);
        },
        onMessage: () => undefined,
      },
    );
  });

  // 5: not authorized.
  expect(failure).toMatchObject({ code: 5 });
});
