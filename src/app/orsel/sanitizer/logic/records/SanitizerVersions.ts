import type { DataReader } from '../protocol/DataReader';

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

const VERSION_LENGTH = 4;

export function readVersions(data: DataReader): SanitizerVersions {
  const sanitizerVersion = readVersion(data);
  const accessoryVersion = data.left >= VERSION_LENGTH ? readVersion(data) : undefined;
  const { intVersion: _, ...own } = sanitizerVersion;
  return { ...own, sanitizerVersion, accessoryVersion };
}

/** The one place where a sanitizer puts the high byte first. */
function readVersion(data: DataReader): FirmwareVersion {
  const bytes = data.take(VERSION_LENGTH);
  const [major = 0, minor = 0] = bytes;
  const iVersion = bigEndian(bytes.subarray(2));
  return {
    deviceVersion: [major, minor, iVersion].join('.'),
    major,
    minor,
    iVersion,
    type: bigEndian(bytes.subarray(0, 2)),
    // Signed, as the cloud knows it.
    intVersion: bigEndian(bytes),
  };
}

const bigEndian = (bytes: Uint8Array) => bytes.reduce((value, byte) => (value << 8) | byte, 0);
