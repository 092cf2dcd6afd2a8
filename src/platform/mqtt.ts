import { connect } from 'mqtt';
import type { MqttBroker, MqttConnection, MqttHandlers } from './mqtt.types';
import { reachable } from './reachable';

/** A clean session over a WebSocket, in protocol version 3.1.1. */
export function openMqtt(broker: MqttBroker, handlers: MqttHandlers): MqttConnection {
  const client = connect(reachable(`ws://${broker.host}:${broker.port}/mqtt`), {
    protocolVersion: 4,
    clean: true,
    clientId: broker.clientId,
    username: broker.userName,
    password: broker.password,
    connectTimeout: 3000,
    queueQoSZero: false,
  });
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

  return {
    get isConnected() {
      return client.connected;
    },
    publish(topic, qos, text) {
      if (client.connected) {
        client.publish(topic, text, { qos });
      }
      return client.connected;
    },
    close() {
      client.removeAllListeners('connect');
      client.removeAllListeners('close');
      client.removeAllListeners('message');
      client.end();
    },
  };
}
