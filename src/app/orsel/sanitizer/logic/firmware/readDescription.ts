import { DataReader } from '../protocol/DataReader';
import { checkFileName } from './archive';

/** A file in a firmware package, as listed in the package's description. */
export interface ListedFile {
  /** One of the `FILE_TYPE` constants of `SANITIZER_UPGRADE`. */
  readonly fileType: number;
  readonly fileSize: number;
  readonly fileName: string;
}

const FILE_LIST_OFFSET = 56;
const FILE_ENTRY_LENGTH = 60;

/** Reads the type and the file list of a package. The skipped bytes are only for the sanitizer. */
export function readDescription(bytes: Uint8Array) {
  const header = new DataReader(bytes);
  header.take(8);
  const pkgType = header.u32();
  header.take(40);
  const fileCount = header.u32();
  const list = bytes.subarray(FILE_LIST_OFFSET, FILE_LIST_OFFSET + fileCount * FILE_ENTRY_LENGTH);
  if (list.length === 0 || list.length % FILE_ENTRY_LENGTH !== 0) {
    throw new Error('The firmware description is incomplete');
  }
  return { pkgType, listedFiles: new DataReader(list).records(FILE_ENTRY_LENGTH, readListedFile) };
}

const readListedFile = (entry: DataReader): ListedFile => ({
  fileType: entry.i32(),
  fileSize: entry.u32(),
  fileName: checkFileName(entry.text(32)),
});
