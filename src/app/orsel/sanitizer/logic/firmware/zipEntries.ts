import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';

// The directory of a ZIP archive, read before the phone unpacks it: an entry called "../../x" would
// land outside the folder, as would one below a link to elsewhere.

const DIRECTORY_END = 0x06054b50;
const DIRECTORY_ENTRY = 0x02014b50;
const FILE_HEADER = 0x04034b50;
/** The kind of an entry that is a link, in the uppermost bits of its attributes. */
const LINK = 0xa;
/** How long the end of the directory is without a comment, and its comment at most. */
const END_LENGTH = 22;
const LONGEST_COMMENT = 0xffff;

/**
 * Fails when an entry would be written elsewhere than in the folder, and for what is no archive. Takes it
 * as Base64 and deciphers little of that: archives are large, and phones are slow.
 */
export function checkEntries(archive: string): void {
  const size = Math.floor((archive.replace(/=+$/, '').length * 3) / 4);
  const tail = viewOf(archive, Math.max(0, size - END_LENGTH - LONGEST_COMMENT), size);
  const end = directoryEnd(tail);
  const directoryAt = tail.getUint32(end + 16, true);
  const directory = viewOf(archive, directoryAt, directoryAt + tail.getUint32(end + 12, true));

  let at = 0;
  for (let left = tail.getUint16(end + 10, true); left > 0; left -= 1) {
    expect(directory, at, DIRECTORY_ENTRY);
    const [nameLength = 0, ...others] = [28, 30, 32].map((field) =>
      directory.getUint16(at + field, true),
    );
    const name = textIn(directory, at + 46, nameLength);
    // Some unpack by the names in front of the files themselves.
    const fileAt = directory.getUint32(at + 42, true);
    const header = viewOf(archive, fileAt, fileAt + 30 + nameLength);
    expect(header, 0, FILE_HEADER);
    if (
      !staysInside(name) ||
      directory.getUint32(at + 38, true) >>> 28 === LINK ||
      header.getUint16(26, true) !== nameLength ||
      textIn(header, 30, nameLength) !== name
    ) {
      throw new Error('An entry of the archive leads out of its folder');
    }
    at += others.reduce((sum, length) => sum + length, 46 + nameLength);
  }
}

/** The bytes from one place to another. Four digits stand for three of them. */
function viewOf(base64: string, from: number, to: number): DataView {
  const group = Math.floor(from / 3);
  const bytes = base64ToArrayBuffer(base64.slice(group * 4, Math.ceil(to / 3) * 4));
  return new DataView(Uint8Array.from(bytes.slice(from - group * 3, to - group * 3)).buffer);
}

function directoryEnd(tail: DataView): number {
  for (let at = tail.byteLength - END_LENGTH; at >= 0; at -= 1) {
    if (tail.getUint32(at, true) === DIRECTORY_END) {
      return at;
    }
  }
  throw new Error('This is no ZIP archive');
}

function expect(view: DataView, at: number, mark: number) {
  if (view.getUint32(at, true) !== mark) {
    throw new Error('The ZIP archive is damaged');
  }
}

const textIn = (view: DataView, at: number, length: number) =>
  new TextDecoder().decode(new Uint8Array(view.buffer, at, length));

const staysInside = (name: string) =>
  !/^[/\\]|^[a-z]:/i.test(name) && !name.split(/[/\\]/).includes('..');
