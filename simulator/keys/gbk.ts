import { TextDecoder } from 'node:util';

const ASCII_END = 0x80;
let encodingTable: Map<string, readonly number[]> | undefined;

/** Decodes all GBK characters once to build the encoding table, because Node can only decode GBK. */
function getEncodingTable() {
  if (encodingTable) {
    return encodingTable;
  }
  const decoder = new TextDecoder('gbk');
  encodingTable = new Map();
  for (let first = 0x81; first <= 0xfe; first += 1) {
    for (let second = 0x40; second <= 0xfe; second += 1) {
      const character = decoder.decode(Uint8Array.of(first, second));
      if (character.length === 1 && character !== '\ufffd') {
        encodingTable.set(character, [first, second]);
      }
    }
  }
  return encodingTable;
}

/** Characters that GBK doesn't contain become question marks. */
export function encodeGbk(text: string): Buffer {
  const questionMark = ['?'.charCodeAt(0)];
  return Buffer.from(
    [...text].flatMap((character) => {
      const code = character.charCodeAt(0);
      return code < ASCII_END ? [code] : (getEncodingTable().get(character) ?? questionMark);
    }),
  );
}
