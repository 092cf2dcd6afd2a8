/** The connection between a phone and a sanitizer. */
export interface SanitizerLink {
  /** True after the phone has proved that it has the sanitizer's key. */
  isAuthenticated: boolean;
  /** Random bytes that the phone must decrypt as proof. */
  challenge?: Buffer;
  send(frame: Buffer): void;
  /** Closes the connection from the sanitizer's side. */
  close(): void;
}
