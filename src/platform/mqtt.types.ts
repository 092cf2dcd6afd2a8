export interface MqttBroker {
  host: string;
  port: number;
  clientId: string;
  userName: string;
  password: string;
  isSecure?: boolean;
}

export interface MqttHandlers {
  /** Called after the first connection and after each automatic reconnect. */
  onConnected(): void;
  /** Called when connecting fails or the connection is lost. The client keeps reconnecting until `close`. */
  onDisconnected(failure: Error | undefined): void;
  onMessage(topic: string, text: string): void;
}

export interface MqttConnection {
  readonly isConnected: boolean;
  /** Returns false if there is no connection. The message is then dropped. */
  publish(topic: string, qos: 0 | 1 | 2, text: string): boolean;
  /** Disconnects. No handler is called afterwards. */
  close(): void;
}
