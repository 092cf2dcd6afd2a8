export interface TcpAddress {
  host: string;
  port: number;
  /** Limit for connecting, in ms. */
  timeout: number;
}

export interface TcpListener {
  onOpen(): void;
  onData(bytes: Uint8Array): void;
  /** Always called once, as the last event, even if the connection never opened. */
  onClose(reason?: Error): void;
}

export interface TcpConnection {
  send(bytes: Uint8Array): void;
  close(): void;
}
