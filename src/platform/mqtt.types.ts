export interface MqttBroker {
  host: string;
  port: number;
  clientId: string;
  userName: string;
  password: string;
  /** Over TLS. */
  isSecure?: boolean;
}

export interface MqttHandlers {
  /** Also after a lost connection came back by itself. */
  onConnected(): void;
  /** The connection could not be made, or was lost. It is tried again until it is closed. */
  onDisconnected(failure: Error | undefined): void;
  onMessage(topic: string, text: string): void;
}

export interface MqttConnection {
  readonly isConnected: boolean;
  /** False when there is no connection; the message is not kept. */
  publish(topic: string, qos: 0 | 1 | 2, text: string): boolean;
  /** Says goodbye to the broker. No handler is called any more. */
  close(): void;
}
