import type { MqttClient } from 'mqtt';
import type { MqttBroker, MqttConnection, MqttHandlers } from './mqtt.types';
import { reachable } from './reachable';

/** A clean session over a WebSocket, in protocol version 3.1.1. */
export function openMqtt(broker: MqttBroker, handlers: MqttHandlers): MqttConnection {
  let client: MqttClient | undefined;
  let isClosed = false;
  // A large package, which only those with a sanitizer need.
  import('mqtt').then(({ connect }) => {
    if (isClosed) {
      return;
    }
    const scheme = broker.isSecure ? 'wss' : 'ws';
    client = connect(reachable(`${scheme}://${broker.host}:${broker.port}/mqtt`), {
      protocolVersion: 4,
      clean: true,
      clientId: broker.clientId,
      username: broker.userName,
      password: broker.password,
      connectTimeout: 3000,
      queueQoSZero: false,
    });
    follow(client, handlers);
  }, handlers.onDisconnected);

  return {
    get isConnected() {
      return client?.connected ?? false;
    },
    publish(topic, qos, text) {
      if (!client?.connected) {
        return false;
      }
      client.publish(topic, text, { qos });
      return true;
    },
    close() {
      isClosed = true;
      client?.removeAllListeners('connect');
      client?.removeAllListeners('close');
      client?.removeAllListeners('message');
      client?.end();
    },
  };
}

function follow(client: MqttClient, handlers: MqttHandlers) {
  let failure: Error | undefined;
  client.on('connect', () => {
    failure = undefined;
    handlers.onConnected();
  });
  client.on('error', (error) => {
    failure = error;
  });
  client.on('close', () => handlers.onDisconnected(failure));
  client.on('message', (topic, payload) => handlers.onMessage(topic, payload.toString()));
}
