/** The connection between a lock and a phone. */
export interface LockLink {
  /** The phone's certificate ID. Only set over Bluetooth. */
  readonly phoneKeyId?: string;
  send(command: number, payload: Buffer): void;
  /** `broken` simulates a connection error. */
  close(broken?: boolean): void;
}
