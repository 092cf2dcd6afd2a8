import { createHmac } from 'node:crypto';
import { Aedes, type AuthenticateError, type Client } from 'aedes';
import type { WebSocket } from 'ws';
import { messagingGroup, messagingLogins } from '../cloud/accounts/messagingLogins';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { createMqttStream } from './createMqttStream';

const BAD_PASSWORD = 4;

const toClientId = (deviceId: string) => `${messagingGroup}@@@${deviceId}`;

const inboxTopic = (rootTopic: string, deviceId: string) =>
  `${rootTopic}/p2p/${toClientId(deviceId)}`;

/**
 * The cloud's message broker. Phones connect over the simulated network; the accessories of sanitizers call
 * `attach`. Clients don't subscribe: the topic of a message contains the recipient's ID.
 */
class MessageBroker {
  /** By client ID. */
  private readonly phones = new Map<string, Client>();
  /** The message handlers of the accessories, by inbox topic. */
  private readonly devices = new Map<string, (text: string) => void>();
  private readonly server: Promise<Aedes>;

  constructor(private readonly world: World) {
    this.server = this.start();
    world.onEnd(() => void this.server.then((server) => server.close()));
  }

  connect(socket: WebSocket) {
    const stream = createMqttStream(socket);
    // The stream fails if the phone is switched off without closing the connection.
    stream.on('error', () => stream.destroy());
    void this.server.then((server) => server.handle(stream));
  }

  /** Passes all messages for a device to `receive`. Returns a function that stops this. */
  attach(rootTopic: string, deviceId: string, receive: (text: string) => void): () => void {
    const topic = inboxTopic(rootTopic, deviceId);
    this.devices.set(topic, receive);
    return () => this.devices.delete(topic);
  }

  deliver(topic: string, text: string) {
    this.devices.get(topic)?.(text);
    const phone = this.phones.get(topic.split('/p2p/')[1] ?? '');
    const packet = {
      cmd: 'publish',
      topic,
      payload: text,
      qos: 0,
      dup: false,
      retain: false,
    } as const;
    phone?.publish(packet, () => {});
  }

  /** Closes all connections to phones, as a restart of the broker does. */
  dropPhones() {
    for (const phone of this.phones.values()) {
      phone.close();
    }
  }

  private async start(): Promise<Aedes> {
    const server = await Aedes.createBroker({
      authenticate: ({ id }, user, password, callback) => {
        const isValid = this.isLoginValid(id, String(user), String(password));
        const error = Object.assign(new Error('Unknown login'), { returnCode: BAD_PASSWORD });
        callback(isValid ? null : (error as AuthenticateError), isValid);
      },
    });
    server.on('clientReady', (phone) => this.phones.set(phone.id, phone));
    server.on('clientDisconnect', (phone) => this.phones.delete(phone.id));
    server.on('publish', ({ topic, payload }, sender) => {
      // Messages without a sender are the broker's own status reports.
      if (sender) {
        this.deliver(topic, String(payload));
      }
    });
    return server;
  }

  private isLoginValid(clientId: string, user: string, password: string): boolean {
    return [...messagingLogins(this.world).values()].some(
      ({ deviceId, deviceAccessKeyId, deviceAccessKeySecret, mqttInstanceId }) =>
        clientId === toClientId(deviceId) &&
        user === `DeviceCredential|${deviceAccessKeyId}|${mqttInstanceId}` &&
        password === createHmac('sha1', deviceAccessKeySecret).update(clientId).digest('base64'),
    );
  }
}

export const messageBroker = perWorld((world) => new MessageBroker(world));
