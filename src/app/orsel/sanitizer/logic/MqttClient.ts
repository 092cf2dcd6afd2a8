import { openMqtt } from '@platform/mqtt';
import type { MqttBroker, MqttConnection } from '@platform/mqtt.types';

/** `code` is the broker's reason for refusing the connection, otherwise 0. */
type ConnectionStatusHandler = (connected: boolean, code: number, message: string) => void;

const CONNECTED = [true, 0, '连接成功'] as const;

/** A connection to the MQTT broker. It reconnects automatically until `disconnect` is called. */
export class MqttClient {
  private connection?: MqttConnection;
  private broker?: MqttBroker;
  private onMessage: (topic: string, text: string) => void = () => undefined;
  private onStatus: ConnectionStatusHandler = () => undefined;

  // Each event has only one handler: the last one added.

  addOnMessageArrived(handler: (topic: string, text: string) => void): void {
    this.onMessage = handler;
  }

  addOnConnectionStatus(handler: ConnectionStatusHandler): void {
    this.onStatus = handler;
  }

  connect(broker: MqttBroker): void {
    if (this.isConnected() && JSON.stringify(broker) === JSON.stringify(this.broker)) {
      this.onStatus(...CONNECTED);
      return;
    }
    // Two connections with the same client ID would keep disconnecting each other.
    this.disconnect();
    let isDown = false;
    this.broker = broker;
    this.connection = openMqtt(broker, {
      onConnected: () => {
        isDown = false;
        this.onStatus(...CONNECTED);
      },
      onDisconnected: (failure) => {
        // Each failed attempt to reconnect calls `onDisconnected` again.
        if (!isDown) {
          isDown = true;
          this.onStatus(false, refusalCode(failure), failure?.message ?? '');
        }
      },
      onMessage: (topic, text) => this.onMessage(topic, text),
    });
  }

  disconnect(): void {
    this.connection?.close();
    this.connection = undefined;
  }

  /** Returns false if there is no connection. The message is then dropped. */
  publish(topic: string, qos: 0 | 1 | 2, text: string): boolean {
    return this.connection?.publish(topic, qos, text) ?? false;
  }

  isConnected(): boolean {
    return this.connection?.isConnected ?? false;
  }
}

function refusalCode(failure: Error | undefined): number {
  const code = failure && 'code' in failure ? failure.code : 0;
  return typeof code === 'number' ? code : 0;
}
