import { formats } from '@orsel/foundation/constants/formats';
import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { concatFields } from '../lock/fields';
import { decodeVersion, readDescription, type Version } from './firmwarePackage';

const { DESC_FILE_NAME } = formats.FILE_PATH.SANITIZER;

interface Incoming {
  readonly index: number;
  readonly length: number;
  readonly sum: number;
  readonly bytes: Buffer;
  /** The number of the piece that comes next. */
  readonly next: number;
}

export class BadChunkError extends Error {}

/** How new firmware gets into a sanitizer: file by file, each in numbered pieces. */
export class FirmwareReceiver {
  /** An old sanitizer wants the intermediate package before all others. */
  needsIntermediate = false;
  private package: ReturnType<typeof readDescription> | undefined;
  private file: Incoming | undefined;

  /** What to send after a break: version, name of the file, and the bytes that are there. */
  get resumePoint() {
    const { file } = this;
    return this.package && file
      ? { version: this.package.version, fileName: this.nameOf(file), offset: file.bytes.length }
      : undefined;
  }

  /** Gives what has become whole with this piece: the intermediate package, or a new version. */
  receive(piece: Buffer): 'intermediate' | Version | undefined {
    const [kind] = piece;
    const tag = piece.readUInt16LE(1);
    const content = piece.subarray(3);
    if (kind === ble.START_PACKAGE) {
      this.announce(tag, content.readUInt32LE(0), content.readUInt32LE(4));
      return undefined;
    }
    const { file } = this;
    if (file && tag === file.next - 1) {
      // The phone has not heard the first answer.
      return undefined;
    }
    if (tag !== file?.next) {
      throw new BadChunkError(`piece ${tag} comes in place of ${file?.next}`);
    }
    this.file = { ...file, bytes: concatFields(file.bytes, content), next: tag + 1 };
    return kind === ble.FINALLY_PACKAGE ? this.finish(this.file) : undefined;
  }

  private announce(index: number, length: number, sum: number) {
    if (index === 0) {
      this.package = undefined;
    }
    this.file = { index, length, sum, bytes: Buffer.alloc(0), next: 0 };
  }

  private finish(file: Incoming) {
    const sum = file.bytes.reduce((total, byte) => total + byte, 0) % 2 ** 32;
    if (file.bytes.length !== file.length || sum !== file.sum) {
      this.announce(file.index, file.length, file.sum);
      throw new BadChunkError('the file is damaged');
    }
    if (this.needsIntermediate) {
      this.needsIntermediate = false;
      this.file = undefined;
      return 'intermediate';
    }
    if (file.index === 0) {
      this.package = readDescription(file.bytes);
    }
    if (file.index !== this.package?.names.length) {
      return undefined;
    }
    const { version } = this.package;
    this.package = undefined;
    this.file = undefined;
    return decodeVersion(version);
  }

  private nameOf({ index }: Incoming): string {
    return index === 0 ? DESC_FILE_NAME : (this.package?.names[index - 1] ?? '');
  }
}
