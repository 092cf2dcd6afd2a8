import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';

// Checks the directory of a ZIP archive before the phone unpacks it. An entry named "../../x", or one below a
// symbolic link, would be written outside the target folder.

const DIRECTORY_END = 0x06054b50;
const DIRECTORY_ENTRY = 0x02014b50;
const FILE_HEADER = 0x04034b50;
/** File type of a symbolic link, in the top four bits of an entry's attributes. */
const SYMBOLIC_LINK = 0xa;
/** The record at the end of the directory, without the comment that follows it. */
const END_RECORD_LENGTH = 22;
const MAX_COMMENT_LENGTH = 0xffff;

/**
 * Throws if an entry would be written outside the target folder, or if `archive` isn't a ZIP archive. Decodes
 * only the necessary parts of the Base64 text, because archives are large and phones are slow.
 */
export function checkEntries(archive: string): void {
  const size = Math.floor((archive.replace(/=+$/, '').length * 3) / 4);
  const tail = decodeRange(
    archive,
    Math.max(0, size - END_RECORD_LENGTH - MAX_COMMENT_LENGTH),
    size,
  );
  const endRecordAt = findEndRecord(tail);
  // Numbers such as 16 in `endRecordAt + 16` are the offsets of fields in the ZIP format.
  const directoryAt = tail.getUint32(endRecordAt + 16, true);
  const directory = decodeRange(
    archive,
    directoryAt,
    directoryAt + tail.getUint32(endRecordAt + 12, true),
  );

  let entryAt = 0;
  for (
    let entriesLeft = tail.getUint16(endRecordAt + 10, true);
    entriesLeft > 0;
    entriesLeft -= 1
  ) {
    checkSignature(directory, entryAt, DIRECTORY_ENTRY);
    // The lengths of the name, and of the extra field and the comment after it.
    const [nameLength = 0, ...otherLengths] = [28, 30, 32].map((field) =>
      directory.getUint16(entryAt + field, true),
    );
    const name = readText(directory, entryAt + 46, nameLength);
    // Some unzip tools use the name in the file's own header, so both names must be the same.
    const fileAt = directory.getUint32(entryAt + 42, true);
    const header = decodeRange(archive, fileAt, fileAt + 30 + nameLength);
    checkSignature(header, 0, FILE_HEADER);
    if (
      !isInsideFolder(name) ||
      directory.getUint32(entryAt + 38, true) >>> 28 === SYMBOLIC_LINK ||
      header.getUint16(26, true) !== nameLength ||
      readText(header, 30, nameLength) !== name
    ) {
      throw new Error('An entry of the archive has a path outside the target folder');
    }
    entryAt += otherLengths.reduce((sum, length) => sum + length, 46 + nameLength);
  }
}

/** Decodes the bytes from `from` to `to`. Four Base64 digits contain three bytes. */
function decodeRange(base64: string, from: number, to: number): DataView {
  const group = Math.floor(from / 3);
  const bytes = base64ToArrayBuffer(base64.slice(group * 4, Math.ceil(to / 3) * 4));
  return new DataView(Uint8Array.from(bytes.slice(from - group * 3, to - group * 3)).buffer);
}

function findEndRecord(tail: DataView): number {
  for (let at = tail.byteLength - END_RECORD_LENGTH; at >= 0; at -= 1) {
    if (tail.getUint32(at, true) === DIRECTORY_END) {
      return at;
    }
  }
  throw new Error("The file isn't a ZIP archive");
}

function checkSignature(view: DataView, at: number, signature: number) {
  if (view.getUint32(at, true) !== signature) {
    throw new Error('The ZIP archive is damaged');
  }
}

const readText = (view: DataView, at: number, length: number) =>
  new TextDecoder().decode(new Uint8Array(view.buffer, at, length));

const isInsideFolder = (name: string) =>
  !/^[/\\]|^[a-z]:/i.test(name) && !name.split(/[/\\]/).includes('..');
