import { formats } from '@orsel/foundation/constants/formats';
import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { concatFields } from '../lock/fields';
import { decodeVersion, readDescription, type Version } from './firmwarePackage';

const { DESC_FILE_NAME } = formats.FILE_PATH.SANITIZER;

interface IncomingFile {
  /** 0 is the file that describes the package. */
  readonly index: number;
  readonly length: number;
  readonly checksum: number;
  readonly bytes: Buffer;
  readonly nextChunk: number;
}

export class BadChunkError extends Error {}

/** Receives new firmware from a phone: file by file, in numbered chunks. */
export class FirmwareReceiver {
  /** True for an old sanitizer, which needs intermediate firmware before the new version. */
  needsIntermediate = false;
  private package: ReturnType<typeof readDescription> | undefined;
  private file: IncomingFile | undefined;

  get resumePoint() {
    const { file } = this;
    return this.package && file
      ? { version: this.package.version, fileName: this.nameOf(file), offset: file.bytes.length }
      : undefined;
  }

  /** Returns what this chunk completes: the intermediate package, a new version, or nothing yet. */
  receive(chunk: Buffer): 'intermediate' | Version | undefined {
    const [kind] = chunk;
    const number = chunk.readUInt16LE(1);
    const content = chunk.subarray(3);
    // `START_PACKAGE` marks the header of a file, with its index, length and checksum. `FINALLY_PACKAGE`
    // marks the last chunk of the file.
    if (kind === ble.START_PACKAGE) {
      this.startFile(number, content.readUInt32LE(0), content.readUInt32LE(4));
      return undefined;
    }
    const { file } = this;
    if (file && number === file.nextChunk - 1) {
      // The phone repeats a chunk if it didn't receive the answer.
      return undefined;
    }
    if (number !== file?.nextChunk) {
      throw new BadChunkError(`received chunk ${number} instead of ${file?.nextChunk}`);
    }
    this.file = { ...file, bytes: concatFields(file.bytes, content), nextChunk: number + 1 };
    return kind === ble.FINALLY_PACKAGE ? this.finishFile(this.file) : undefined;
  }

  private startFile(index: number, length: number, checksum: number) {
    if (index === 0) {
      this.package = undefined;
    }
    this.file = { index, length, checksum, bytes: Buffer.alloc(0), nextChunk: 0 };
  }

  private finishFile(file: IncomingFile) {
    const checksum = file.bytes.reduce((total, byte) => total + byte, 0) % 2 ** 32;
    if (file.bytes.length !== file.length || checksum !== file.checksum) {
      // The next transfer starts with this file again.
      this.startFile(file.index, file.length, file.checksum);
      throw new BadChunkError('the file is damaged');
    }
    // The intermediate package is a single file without a description.
    if (this.needsIntermediate) {
      this.needsIntermediate = false;
      this.file = undefined;
      return 'intermediate';
    }
    if (file.index === 0) {
      this.package = readDescription(file.bytes);
    }
    if (file.index !== this.package?.names.length) {
      // More files follow.
      return undefined;
    }
    const { version } = this.package;
    this.package = undefined;
    this.file = undefined;
    return decodeVersion(version);
  }

  private nameOf({ index }: IncomingFile): string {
    return index === 0 ? DESC_FILE_NAME : (this.package?.names[index - 1] ?? '');
  }
}
