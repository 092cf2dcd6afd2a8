/** How a phone is connected to a sanitizer. */
export interface SanitizerLink {
  /** The phone has shown that it has the sanitizer's key. */
  isAuthenticated: boolean;
  /** What the phone has to decipher for that. */
  challenge?: Buffer;
  send(frame: Buffer): void;
  /** The sanitizer hangs up. */
  close(): void;
}
