import { createHmac } from 'node:crypto';
import { Aedes, type AuthenticateError, type Client } from 'aedes';
import type { WebSocket } from 'ws';
import { messagingGroup, messagingLogins } from '../cloud/accounts/messagingLogins';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { createMqttStream } from './createMqttStream';

const BAD_PASSWORD = 4;

const clientIdOf = (deviceId: string) => `${messagingGroup}@@@${deviceId}`;

/** Where the broker takes what is meant for one client alone. */
const inboxOf = (rootTopic: string, deviceId: string) => `${rootTopic}/p2p/${clientIdOf(deviceId)}`;

/**
 * The cloud's message broker. Phones come over the network; the accessories of sanitizers are at home
 * here. Nobody subscribes: a message goes to the client whose id its topic names.
 */
class MessageBroker {
  private readonly phones = new Map<string, Client>();
  private readonly devices = new Map<string, (text: string) => void>();
  private readonly server: Promise<Aedes>;

  constructor(private readonly world: World) {
    this.server = this.start();
    world.onEnd(() => void this.server.then((server) => server.close()));
  }

  connect(socket: WebSocket) {
    const stream = createMqttStream(socket);
    // A phone that is switched off says no goodbye.
    stream.on('error', () => stream.destroy());
    void this.server.then((server) => server.handle(stream));
  }

  /** Has a device receive its messages. Gives back the function that takes it off. */
  attach(rootTopic: string, deviceId: string, receive: (text: string) => void): () => void {
    const inbox = inboxOf(rootTopic, deviceId);
    this.devices.set(inbox, receive);
    return () => this.devices.delete(inbox);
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

  /** Ends all connections, as a restart of the broker does. */
  dropPhones() {
    for (const phone of this.phones.values()) {
      phone.close();
    }
  }

  private async start(): Promise<Aedes> {
    const server = await Aedes.createBroker({
      authenticate: ({ id }, user, password, answer) => {
        const isKnown = this.knows(id, String(user), String(password));
        const refusal = Object.assign(new Error('Unknown login'), { returnCode: BAD_PASSWORD });
        answer(isKnown ? null : (refusal as AuthenticateError), isKnown);
      },
    });
    server.on('clientReady', (phone) => this.phones.set(phone.id, phone));
    server.on('clientDisconnect', (phone) => this.phones.delete(phone.id));
    server.on('publish', ({ topic, payload }, sender) => {
      if (sender) {
        this.deliver(topic, String(payload));
      }
    });
    return server;
  }

  private knows(clientId: string, user: string, password: string): boolean {
    return [...messagingLogins(this.world).values()].some(
      ({ deviceId, deviceAccessKeyId, deviceAccessKeySecret, mqttInstanceId }) =>
        clientId === clientIdOf(deviceId) &&
        user === `DeviceCredential|${deviceAccessKeyId}|${mqttInstanceId}` &&
        password === createHmac('sha1', deviceAccessKeySecret).update(clientId).digest('base64'),
    );
  }
}

export const messageBroker = perWorld((world) => new MessageBroker(world));
