/** What is known of a sanitizer that is to be bound, from its code or from the sanitizer itself. */
export interface BindData {
  /** Six pairs of hex digits, joined by colons; empty when the code tells none. */
  readonly deviceMac: string;
  /** 32 hex digits; empty as long as the sanitizer hasn't been asked. */
  readonly localAuthKey: string;
  /** 1 when it is in use already, since `activeTime` (seconds). */
  readonly isActive: number;
  readonly activeTime?: number;
  /** 0 when nobody has ever bound it. Only some firmware knows. */
  readonly hadBond?: number;
}
