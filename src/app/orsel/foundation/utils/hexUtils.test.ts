/*
 * Pins down how `hexUtils` and the Base64 helpers treat the edges of their input, such as signed
 * bytes, odd numbers of digits, missing values and numbers too large for the requested bytes.
 * UTF-8 and Base64 results are compared with those of Node.js buffers.
 */
import { arrayBufferToBase64, base64ToArrayBuffer } from './base64';
import { hexUtils } from './hexUtils';

test('converts between hex strings and bytes', () => {
  expect(hexUtils.hex2Bytes('0AF3ff')).toEqual([10, 243, 255]);
  expect(hexUtils.hex2Bytes('ABC')).toBeNull();
  expect(hexUtils.hex2Bytes('')).toEqual([]);
  expect(hexUtils.bytes2HexString([10, 243, -1])).toBe('0AF3FF');
  // Without padding, the digits can't be converted back reliably: [26] also gives '1A'.
  expect(hexUtils.bytes2HexString([1, 10], false)).toBe('1A');
});

test.each([
  [[0x34, 0x12], 4660],
  [[0xff, 0xff, 0xff], 0xffffff],
  [[0xff, 0xff, 0xff, 0xff], -1],
  [[0, 0, 0, 0x80], -(2 ** 31)],
  [[-1, 0], 255],
  [[], 0],
])('reads the bytes %j as %i', (bytes, number) => {
  // The lowest byte comes first: 0x34 + 0x12 * 256 = 4660. Only a fourth byte can set the sign
  // bit, so three bytes of 0xff stay positive.
  expect(hexUtils.ByteArr2Int(bytes)).toBe(number);
});

test.each([
  [4660, 4, [0x34, 0x12, 0, 0]],
  [70000, 2, [0x70, 0x11]],
  [2 ** 40 + 1, 8, [1, 0, 0, 0, 0, 1, 0, 0]],
  [1, 0, []],
])('writes the number %i as %i bytes', (number, count, bytes) => {
  // 70000 is 0x11170, so two bytes keep just 0x1170. 2 ** 40 + 1 would go wrong with bit shifts,
  // which work on 32 bits.
  expect(hexUtils.Int2Bytes(number, count)).toEqual(bytes);
});

test('converts single bytes', () => {
  expect([-128, [7], undefined].map((value) => hexUtils.Byte2Int(value))).toEqual([128, 7, 0]);
  expect([-1, 256].map((value) => hexUtils.Int2Byte(value))).toEqual([255, 0]);
});

test('cuts or pads a text to a number of bytes', () => {
  expect(hexUtils.utf8StringToBytesByLength('ab', 4)).toEqual([0x61, 0x62, 0, 0]);
  // The fourth byte is the first one of the second character, so the cut leaves an incomplete
  // character.
  expect(hexUtils.utf8StringToBytesByLength('中文', 4)).toEqual([0xe4, 0xb8, 0xad, 0xe6]);
  expect(hexUtils.utf8StringToBytesByLength(undefined, 3)).toEqual([0, 0, 0]);
  const header = [1, 2];
  // `toBe` compares identity: the caller's own array grows.
  expect(hexUtils.suffixZero(header, 4)).toBe(header);
  expect(header).toEqual([1, 2, 0, 0]);
});

test('ends a name at its zero byte, unless that is the first byte', () => {
  expect(hexUtils.getNormalName([0x41, 0x42, 0, 0x43])).toEqual([0x41, 0x42]);
  // The search for the end starts at index 1, so the zero at index 2 ends this name.
  expect(hexUtils.getNormalName([0, 0x41, 0, 0])).toEqual([0, 0x41]);
  expect(hexUtils.getNormalName([0, 0, 0])).toEqual([0]);
  expect(hexUtils.getNormalName([0x41, 0x42])).toEqual([0x41, 0x42]);
  expect(hexUtils.byteArrayToUtf8String([...Buffer.from('家 Wi-Fi'), 0, 9])).toBe('家 Wi-Fi');
  expect(hexUtils.byteArrayToUtf8String([])).toBeUndefined();
});

test('converts texts to bytes and back', () => {
  // `TextDecoder` drops a byte order mark by default. The text starts with one to check that it is
  // kept.
  for (const text of ['\ufeff锁 😀\0', '']) {
    expect(hexUtils.stringToBytesUTF8(text)).toEqual([...Buffer.from(text)]);
    expect(hexUtils.bytesToStringUTF8(hexUtils.stringToBytesUTF8(text))).toBe(text);
  }
  // Half a surrogate pair has no UTF-8 form, so the encoder writes U+FFFD, the replacement
  // character.
  expect(hexUtils.stringToBytesUTF8('\ud83d')).toEqual([0xef, 0xbf, 0xbd]);
  expect(hexUtils.bytesToString(hexUtils.stringToBytes('1\xff'))).toBe('1\xff');
});

test('converts between binary and hex digits', () => {
  // Groups of four are counted from the right: '10001' becomes 0001 0001. The group 'x111' is
  // dropped as a whole.
  expect(['101', '10001', '1010x111', ''].map((digits) => hexUtils.binToHex(digits))).toEqual([
    '5',
    '11',
    'a',
    '',
  ]);
  expect(hexUtils.hexToBin('a1')).toBe('10100001');
});

test('encodes Base64 like Node.js, and also decodes it with line breaks or without padding', () => {
  const bytes = [...Buffer.from('any picture?')];
  expect(arrayBufferToBase64([...bytes, -1])).toBe(Buffer.from([...bytes, 255]).toString('base64'));
  // Thirteen bytes leave a single one in the last group, so this text ends with "==", which one
  // variant removes.
  const text = Buffer.from([...bytes, 255]).toString('base64');
  for (const variant of [text, text.replace(/=+$/, ''), text.replace(/.{4}/g, '$&\r\n')]) {
    expect(base64ToArrayBuffer(variant)).toEqual([...bytes, 255]);
  }
  expect(base64ToArrayBuffer('A')).toEqual([]);
});
