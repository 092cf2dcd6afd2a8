/** The connection between the lock and one phone. */
export interface LockLink {
  /** Over Bluetooth the phone itself tells its certificate id, and the app is not asked. */
  readonly phoneKey?: string;
  send(command: number, payload: Buffer): void;
  /** `broken`: not in good order. */
  close(broken?: boolean): void;
}
