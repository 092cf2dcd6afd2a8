import { formats } from '@orsel/foundation/constants/formats';
import { zipSync } from 'fflate';
import { concatFields } from '../lock/fields';

const { DESC_FILE_NAME } = formats.FILE_PATH.SANITIZER;
const { NORMAL } = formats.SANITIZER_UPGRADE.PKG_TYPE;
// VKM is the sanitizer's main firmware here, unrelated to VKM locks.
const { ION_PKG, NEW_VKM_PKG, OLD_VKM_PKG, ZIP_PKG } = formats.SANITIZER_UPGRADE.FILE_TYPE;
/** Package type: an intermediate firmware, and a normal package that is installed after it. */
const WITH_INTERMEDIATE = 1;

export type Version = readonly [major: number, minor: number, build: number];

export const encodeVersion = ([major, minor, build]: Version) =>
  major * 0x1000000 + minor * 0x10000 + build;

export const decodeVersion = (number: number): Version => [
  number >>> 24,
  (number >>> 16) & 0xff,
  number & 0xffff,
];

const HEADER_LENGTH = 56;
const ENTRY_LENGTH = 60;
const NAME_OFFSET = 8;

export interface FirmwareFile {
  readonly name: string;
  readonly type: number;
  readonly bytes: Uint8Array;
}

/** Creates the package's description, the first file that the sanitizer receives. */
function describePackage(version: Version, files: readonly FirmwareFile[], type: number = NORMAL) {
  const header = Buffer.alloc(HEADER_LENGTH);
  header.writeUInt32LE(encodeVersion(version), 4);
  header.writeUInt32LE(type, 8);
  header.writeUInt32LE(files.length, 52);
  const entries = files.map(({ name, type: kind, bytes }) => {
    const entry = Buffer.alloc(ENTRY_LENGTH);
    entry.writeInt32LE(kind, 0);
    entry.writeUInt32LE(bytes.length, 4);
    entry.write(name, NAME_OFFSET);
    return entry;
  });
  return concatFields(header, ...entries);
}

export function readDescription(description: Buffer) {
  const count = description.readUInt32LE(52);
  return {
    version: description.readUInt32LE(4),
    names: Array.from({ length: count }, (_, index) => {
      const name = description
        .subarray(HEADER_LENGTH + index * ENTRY_LENGTH + NAME_OFFSET)
        .subarray(0, 32);
      return name.toString('utf8').replace(/\0.*$/s, '');
    }),
  };
}

const zip = (description: Uint8Array, files: readonly FirmwareFile[]) =>
  zipSync({
    [DESC_FILE_NAME]: description,
    ...Object.fromEntries(files.map(({ name, bytes }) => [name, bytes])),
  });

const fillerBytes = (length: number) =>
  Uint8Array.from({ length }, (_, index) => (index * 7 + (index >> 8)) % 251);

/**
 * Creates the archive that the cloud offers for download. `size`: length of the main firmware file in bytes.
 */
export function packFirmware(version: Version, size: number, withIntermediate = false): Uint8Array {
  const files = [
    { name: 'main.bin', type: NEW_VKM_PKG, bytes: fillerBytes(size) },
    { name: 'ion.bin', type: ION_PKG, bytes: fillerBytes(Math.ceil(size / 4)) },
  ];
  const normal = zip(describePackage(version, files), files);
  if (!withIntermediate) {
    return normal;
  }
  const outer = [
    // The intermediate firmware.
    { name: 'bridge.bin', type: OLD_VKM_PKG, bytes: fillerBytes(Math.ceil(size / 2)) },
    { name: 'normal.zip', type: ZIP_PKG, bytes: normal },
  ];
  return zip(describePackage(version, outer, WITH_INTERMEDIATE), outer);
}
