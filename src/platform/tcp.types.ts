export interface TcpAddress {
  host: string;
  port: number;
  /** How long connecting may take, in milliseconds. */
  timeout: number;
}

export interface TcpListener {
  onOpen(): void;
  onData(bytes: Uint8Array): void;
  /** Comes once and last, whoever ended the connection; also when it never opened. */
  onClose(reason?: Error): void;
}

export interface TcpConnection {
  send(bytes: Uint8Array): void;
  close(): void;
}
