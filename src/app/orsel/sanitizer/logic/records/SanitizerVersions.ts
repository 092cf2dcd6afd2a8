import type { DataReader } from '../protocol/DataReader';

export interface FirmwareVersion {
  /** Format `major.minor.build`. */
  readonly deviceVersion: string;
  readonly major: number;
  readonly minor: number;
  /** The build number. */
  readonly iVersion: number;
  /** `type` combines major and minor, `intVersion` all three. */
  readonly type: number;
  readonly intVersion: number;
}

/**
 * The firmware versions of a sanitizer and its accessory. The fields at the top level repeat those of
 * `sanitizerVersion`.
 */
export interface SanitizerVersions extends Omit<FirmwareVersion, 'intVersion'> {
  readonly sanitizerVersion: FirmwareVersion;
  /** Undefined if the sanitizer isn't mounted on an accessory with firmware. */
  readonly accessoryVersion?: FirmwareVersion;
}

const VERSION_LENGTH = 4;

export function readVersions(data: DataReader): SanitizerVersions {
  const sanitizerVersion = readVersion(data);
  const accessoryVersion = data.remaining >= VERSION_LENGTH ? readVersion(data) : undefined;
  const { intVersion: _, ...own } = sanitizerVersion;
  return { ...own, sanitizerVersion, accessoryVersion };
}

/** Versions are big-endian, unlike all other numbers from a sanitizer. */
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
    // Signed, as the cloud expects it.
    intVersion: bigEndian(bytes),
  };
}

const bigEndian = (bytes: Uint8Array) => bytes.reduce((value, byte) => (value << 8) | byte, 0);
