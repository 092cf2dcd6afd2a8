import { DataReader } from '../protocol/DataReader';
import { checkFileName } from './archive';

/** One file of a package, as the package's description lists it. */
export interface ListedFile {
  /** A `FILE_TYPE` of SANITIZER_UPGRADE. */
  readonly fileType: number;
  readonly fileSize: number;
  readonly fileName: string;
}

const FILES_AT = 56;
const FILE_LENGTH = 60;

/** Type and files stand between bytes that only the sanitizer reads. */
export function readDescription(bytes: Uint8Array) {
  const header = new DataReader(bytes);
  header.take(8);
  const pkgType = header.u32();
  header.take(40);
  const list = bytes.subarray(FILES_AT, FILES_AT + header.u32() * FILE_LENGTH);
  if (list.length === 0 || list.length % FILE_LENGTH !== 0) {
    throw new Error("The firmware's description is cut");
  }
  return { pkgType, listed: new DataReader(list).records(FILE_LENGTH, readListedFile) };
}

const readListedFile = (entry: DataReader): ListedFile => ({
  fileType: entry.i32(),
  fileSize: entry.u32(),
  fileName: checkFileName(entry.text(32)),
});
