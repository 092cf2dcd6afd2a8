import type { MqttClient } from 'mqtt';
import type { MqttBroker, MqttConnection, MqttHandlers } from './mqtt.types';
import { resolveUrl } from './resolveUrl';

const RECONNECT_DELAY_MS = 1000;
/** After a refused login. Longer, because a wrong password doesn't become valid within a second. */
const LOGIN_RETRY_DELAY_MS = 10_000;
// Codes with which brokers refuse a login
const BAD_LOGIN = 4;
const NOT_AUTHORIZED = 5;

/** Opens a clean session over a WebSocket (MQTT 3.1.1). */
export function openMqtt(broker: MqttBroker, handlers: MqttHandlers): MqttConnection {
  let client: MqttClient | undefined;
  let isClosed = false;
  // Imported on demand: the package is large, and only sanitizers need it.
  import('mqtt').then(({ connect }) => {
    if (isClosed) {
      return;
    }
    const scheme = broker.isSecure ? 'wss' : 'ws';
    client = connect(resolveUrl(`${scheme}://${broker.host}:${broker.port}/mqtt`), {
      protocolVersion: 4,
      clean: true,
      clientId: broker.clientId,
      username: broker.userName,
      password: broker.password,
      connectTimeout: 3000,
      // In seconds. A broker that doesn't respond is detected after 1.5 times as long.
      keepalive: 15,
      reconnectPeriod: RECONNECT_DELAY_MS,
      // A broker that is starting may refuse all connections.
      reconnectOnConnackError: true,
      queueQoSZero: false,
    });
    attachHandlers(client, handlers);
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
      // The "error" handler stays, because errors without a handler are thrown.
      client?.removeAllListeners('connect');
      client?.removeAllListeners('close');
      client?.removeAllListeners('message');
      client?.end();
    },
  };
}

function attachHandlers(client: MqttClient, handlers: MqttHandlers) {
  let failure: Error | undefined;
  client.on('connect', () => {
    failure = undefined;
    handlers.onConnected();
  });
  client.on('error', (error) => {
    failure = error;
    const isLoginRefused = 'code' in error && [BAD_LOGIN, NOT_AUTHORIZED].includes(error.code);
    client.options.reconnectPeriod = isLoginRefused ? LOGIN_RETRY_DELAY_MS : RECONNECT_DELAY_MS;
  });
  client.on('close', () => handlers.onDisconnected(failure));
  client.on('message', (topic, payload) => handlers.onMessage(topic, payload.toString()));
}
