export interface FirmwareVersion {
  /** Major, minor and build number, joined by points. */
  readonly deviceVersion: string;
  readonly major: number;
  readonly minor: number;
  /** The build number. */
  readonly iVersion: number;
  /** Major and minor as one number, and all three. */
  readonly type: number;
  readonly intVersion: number;
}

/** What a sanitizer answers when it is asked for its versions. */
export interface SanitizerVersions extends Omit<FirmwareVersion, 'intVersion'> {
  readonly sanitizerVersion: FirmwareVersion;
  /** While it sits in an accessory that has firmware. */
  readonly accessoryVersion?: FirmwareVersion;
}
