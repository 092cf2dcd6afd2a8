// Message format on the TCP connection, in both directions:
//   A5 5A | command, 2 bytes | payload length, 2 bytes | payload
// Numbers are little-endian. There is no checksum, because TCP has its own.
// This format is an assumption that the manufacturer hasn't confirmed.

const START_MARKER = [0xa5, 0x5a] as const;
const HEADER_LENGTH = 6;
/** The largest answers (lists of keys and log entries) are much shorter. */
const MAX_PAYLOAD_LENGTH = 8192;

export interface LockFrame {
  command: number;
  payload: Uint8Array;
}

export function encodeLockFrame(command: number, payload: ArrayLike<number>): Uint8Array {
  const { length } = payload;
  const header = [...START_MARKER, command & 0xff, command >> 8, length & 0xff, length >> 8];
  const frame = new Uint8Array(HEADER_LENGTH + length);
  frame.set(header);
  frame.set(payload, HEADER_LENGTH);
  return frame;
}

/** Extracts the messages from a TCP stream, which may split or join them. */
export class LockFrameReader {
  private rest = new Uint8Array(0);

  /** Adds the received `bytes`, and returns all messages that are complete now. Skips invalid data. */
  read(bytes: Uint8Array): LockFrame[] {
    const buffer = new Uint8Array(this.rest.length + bytes.length);
    buffer.set(this.rest);
    buffer.set(bytes, this.rest.length);

    const frames: LockFrame[] = [];
    let at = nextStart(buffer, 0);
    while (at + HEADER_LENGTH <= buffer.length) {
      const length = u16At(buffer, at + 4);
      if (length > MAX_PAYLOAD_LENGTH) {
        at = nextStart(buffer, at + 1);
        continue;
      }
      const end = at + HEADER_LENGTH + length;
      if (end > buffer.length) {
        const next = findStartOfCompleteFrames(buffer, at + 1);
        if (next === undefined) {
          break;
        }
        // Complete messages follow, so the length of this one must be damaged.
        at = next;
        continue;
      }
      frames.push({
        command: u16At(buffer, at + 2),
        payload: buffer.slice(at + HEADER_LENGTH, end),
      });
      at = nextStart(buffer, end);
    }
    this.rest = buffer.slice(at);
    return frames;
  }
}

const u16At = (bytes: Uint8Array, at: number) => (bytes[at] ?? 0) | ((bytes[at + 1] ?? 0) << 8);

/**
 * Returns the first position from which only complete messages follow, up to the last byte. Undefined if
 * there is none.
 */
function findStartOfCompleteFrames(bytes: Uint8Array, from: number): number | undefined {
  for (let at = nextStart(bytes, from); at < bytes.length; at = nextStart(bytes, at + 1)) {
    let end = at;
    while (end + HEADER_LENGTH <= bytes.length && nextStart(bytes, end) === end) {
      end += HEADER_LENGTH + u16At(bytes, end + 4);
    }
    if (end === bytes.length) {
      return at;
    }
  }
  return undefined;
}

/**
 * Returns the position of the next start marker, or the length of `bytes` if there is none. A marker may be
 * cut off after its first byte.
 */
function nextStart(bytes: Uint8Array, from: number): number {
  const [first, second] = START_MARKER;
  let at = bytes.indexOf(first, from);
  while (at >= 0 && at + 1 < bytes.length && bytes[at + 1] !== second) {
    at = bytes.indexOf(first, at + 1);
  }
  return at < 0 ? bytes.length : at;
}
