import { TextDecoder } from 'node:util';

const SINGLE = 0x80;
let bytesOf: Map<string, readonly number[]> | undefined;

/** Node reads GBK but doesn't write it, so the table is read once from front to back. */
function table() {
  if (bytesOf) {
    return bytesOf;
  }
  const decoder = new TextDecoder('gbk');
  bytesOf = new Map();
  for (let first = 0x81; first <= 0xfe; first += 1) {
    for (let second = 0x40; second <= 0xfe; second += 1) {
      const character = decoder.decode(Uint8Array.of(first, second));
      if (character.length === 1 && character !== '\ufffd') {
        bytesOf.set(character, [first, second]);
      }
    }
  }
  return bytesOf;
}

/** The GBK bytes of a text; a character that GBK lacks becomes a question mark. */
export function encodeGbk(text: string): Buffer {
  const unknown = ['?'.charCodeAt(0)];
  return Buffer.from(
    [...text].flatMap((character) => {
      const code = character.charCodeAt(0);
      return code < SINGLE ? [code] : (table().get(character) ?? unknown);
    }),
  );
}
