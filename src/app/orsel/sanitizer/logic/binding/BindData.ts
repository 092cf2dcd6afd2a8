/** What the app knows about a sanitizer before binding it, from its QR code or from the sanitizer itself. */
export interface BindData {
  /** Format `7C:2A:31:00:A0:01`. Empty if the QR code doesn't contain it. */
  readonly deviceMac: string;
  /** 32 hex digits. Empty if it has yet to be read from the sanitizer. */
  readonly localAuthKey: string;
  /** 1 if the sanitizer is already in use. */
  readonly isActive: number;
  /** When the sanitizer was first used, as Unix time in seconds. */
  readonly activeTime?: number;
  /** 0 if the sanitizer has never been bound. QR codes and some firmware versions don't contain this. */
  readonly hadBond?: number;
}
