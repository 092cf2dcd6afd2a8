import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { createMqttStream } from '@simulator/net/createMqttStream';
import { Aedes, type Client } from 'aedes';
import { WebSocketServer } from 'ws';
import { openMqtt } from './mqtt';
import { setWorld } from './simulated/world';

const me = { host: 'broker.example', port: 80, clientId: 'phone', userName: 'me' };

let broker: Aedes;
let server: WebSocketServer;

beforeAll(async () => {
  broker = await Aedes.createBroker();
  broker.authenticate = (_client, user, password, answer) =>
    answer(null, user === 'me' && String(password) === 'secret');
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

test('messages go out once connected, and come in without subscription', async () => {
  const message = new Promise((resolve) => {
    const link = openMqtt(
      { ...me, password: 'secret' },
      {
        onConnected: () => expect(link.publish('lamp', 0, 'on')).toBe(true),
        onDisconnected: () => undefined,
        onMessage: (topic, text) => {
          link.close();
          resolve([topic, text]);
        },
      },
    );
    expect(link.publish('lamp', 0, 'too early')).toBe(false);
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

test('a broker that refuses everybody for a moment is asked again', async () => {
  const startingUp = Object.assign(new Error('starting'), { returnCode: 3 });
  jest
    .spyOn(broker, 'authenticate')
    .mockImplementationOnce((_client, _user, _password, answer) => answer(startingUp, null));
  const refusals: unknown[] = [];
  await new Promise<void>((resolve) => {
    const link = openMqtt(
      { ...me, password: 'secret' },
      {
        onConnected: () => {
          link.close();
          resolve();
        },
        onDisconnected: (reason) => refusals.push(reason),
        onMessage: () => undefined,
      },
    );
  });

  expect(refusals).toMatchObject([{ code: 3 }]);
});

test('a refused sign-in is told with its reason', async () => {
  const failure = await new Promise((resolve) => {
    const link = openMqtt(
      { ...me, password: 'wrong' },
      {
        onConnected: () => undefined,
        onDisconnected: (reason) => {
          link.close();
          resolve(reason);
        },
        onMessage: () => undefined,
      },
    );
  });

  expect(failure).toMatchObject({ code: 5 });
});
