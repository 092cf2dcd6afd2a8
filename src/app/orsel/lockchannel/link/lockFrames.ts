// How messages travel on the TCP link, in both directions:
//   A5 5A | command, 2 bytes | length of the payload, 2 bytes | payload
// Numbers are little-endian. There is no checksum: TCP has its own.
// This is the app's own choice, as no document tells it: the maker has to confirm it.

const START = [0xa5, 0x5a] as const;
const HEADER = 6;
/** The largest answers, lists of keys and log entries, stay well below. */
const LONGEST_PAYLOAD = 8192;

export interface LockFrame {
  command: number;
  payload: Uint8Array;
}

export function lockFrame(command: number, payload: ArrayLike<number>): Uint8Array {
  const { length } = payload;
  const header = [...START, command & 0xff, command >> 8, length & 0xff, length >> 8];
  const frame = new Uint8Array(HEADER + length);
  frame.set(header);
  frame.set(payload, HEADER);
  return frame;
}

/** Finds the messages in the bytes of one connection, in whatever pieces they come. */
export class LockFrameReader {
  private rest = new Uint8Array(0);

  /** The messages that these bytes complete. What is no message is left out. */
  read(bytes: Uint8Array): LockFrame[] {
    const known = new Uint8Array(this.rest.length + bytes.length);
    known.set(this.rest);
    known.set(bytes, this.rest.length);

    const frames: LockFrame[] = [];
    let at = nextStart(known, 0);
    while (at + HEADER <= known.length) {
      const length = numberAt(known, at + 4);
      if (length > LONGEST_PAYLOAD) {
        at = nextStart(known, at + 1);
        continue;
      }
      const end = at + HEADER + length;
      if (end > known.length) {
        const next = findCompleteFrames(known, at + 1);
        if (next === undefined) {
          break;
        }
        // What announced so much was damaged: the lock has gone on since.
        at = next;
        continue;
      }
      frames.push({ command: numberAt(known, at + 2), payload: known.slice(at + HEADER, end) });
      at = nextStart(known, end);
    }
    this.rest = known.slice(at);
    return frames;
  }
}

const numberAt = (bytes: Uint8Array, at: number) => (bytes[at] ?? 0) | ((bytes[at + 1] ?? 0) << 8);

/** From where on the bytes are whole messages up to the last byte, if they are. */
function findCompleteFrames(bytes: Uint8Array, from: number): number | undefined {
  for (let at = nextStart(bytes, from); at < bytes.length; at = nextStart(bytes, at + 1)) {
    let end = at;
    while (end + HEADER <= bytes.length && nextStart(bytes, end) === end) {
      end += HEADER + numberAt(bytes, end + 4);
    }
    if (end === bytes.length) {
      return at;
    }
  }
  return undefined;
}

/** The place of the next start mark, which may be cut off by the end; the end when there is none. */
function nextStart(bytes: Uint8Array, from: number): number {
  const [first, second] = START;
  let at = bytes.indexOf(first, from);
  while (at >= 0 && at + 1 < bytes.length && bytes[at + 1] !== second) {
    at = bytes.indexOf(first, at + 1);
  }
  return at < 0 ? bytes.length : at;
}
