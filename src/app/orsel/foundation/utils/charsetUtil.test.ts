/*
 * Checks the conversions between text, GBK and UTF-8 against literal bytes and against the
 * platform's own GBK decoder, so that two errors which cancel out in a round trip still show. The
 * table of cases goes through both the array and the string variant. The way back is checked only
 * for text that GBK can represent.
 */
import { charsetUtil } from './charsetUtil';

const gbk = new TextDecoder('gbk');

test('encodes all Chinese characters as GBK, and decodes them again', () => {
  // The end is exclusive: the last code is 0x9fa5, which makes 20,902 characters.
  const ideographs = Array.from({ length: 0x9fa6 - 0x4e00 }, (_, index) => 0x4e00 + index);
  const text = String.fromCharCode(...ideographs);
  const bytes = charsetUtil.UTF16StrToGBKArray(text);
  expect(bytes).toHaveLength(2 * text.length);
  // A character missing in the table would also give two bytes, its Unicode value. Only an
  // independent decoder proves that the codes are right.
  expect(gbk.decode(Uint8Array.from(bytes))).toBe(text);
  expect(charsetUtil.GBKArrayToUTF16Str(bytes)).toBe(text);
});

// Text, its bytes, whether GBK has all of its characters
test.each([
  ['中文 key·1', [0xd6, 0xd0, 0xce, 0xc4, 0x20, 0x6b, 0x65, 0x79, 0xa1, 0xa4, 0x31], true],
  ['丂', [0x81, 0x40], true],
  ['（～）\n.', [0xa3, 0xa8, 0xa1, 0xab, 0xa3, 0xa9, 0x0a, 0x2e], true],
  ['', [], true],
  // Characters missing in GBK keep their Unicode value.
  ['£', [0xa3], false],
  ['😀', [0xd8, 0x3d, 0xde, 0x00], false],
  ['\ud83d', [0xd8, 0x3d], false],
])('converts %j to GBK bytes', (text, bytes, isGbk) => {
  expect(charsetUtil.UTF16StrToGBKArray(text)).toEqual(bytes);
  expect(charsetUtil.UTF16StrToGBKStr(text)).toBe(String.fromCharCode(...bytes));
  expect(charsetUtil.isGbkText(text)).toBe(isGbk);
  if (isGbk) {
    expect(charsetUtil.GBKStrToUTF16Str(String.fromCharCode(...bytes))).toBe(text);
  }
});

test('accepts negative GBK bytes from a lock, and ignores an incomplete last character', () => {
  // 0xd6 - 256 is -42, and masking it with 0xff gives 0xd6 again.
  expect(charsetUtil.GBKArrayToUTF16Str([0xd6 - 256, 0xd0 - 256, 0x41])).toBe('中A');
  expect(charsetUtil.GBKArrayToUTF16Str([0x41, 0xd6])).toBe('A');
  // GBK has no characters for these bytes, so they are read as Unicode values.
  expect(charsetUtil.GBKArrayToUTF16Str([0x81, 0x20, 0xff, 0xff, 0x81, 0x7f])).toBe(
    '\u8120\uffff\u817f',
  );
});

test('converts text to and from UTF-8 in a string with one character per byte', () => {
  const text = '\0é中';
  const bytes = Buffer.from(text).toString('latin1');
  expect(charsetUtil.UTF16StrToUTF8Str(text)).toBe(bytes);
  expect(charsetUtil.UTF8StrToUTF16Str(bytes)).toBe(text);
  // The text consists of the units 0xd83d and 0xde00. Each becomes three bytes, where standard
  // UTF-8 has four for the pair.
  expect(charsetUtil.UTF16StrToUTF8Str('😀')).toBe('\xed\xa0\xbd\xed\xb8\x80');
  expect(charsetUtil.UTF8StrToUTF16Str('\xed\xa0\xbd\xed\xb8\x80')).toBe('😀');
  // 0x80 can't start a sequence, and 0xe4 needs two more bytes but has only one, so both stay as
  // they are.
  expect(charsetUtil.UTF8StrToUTF16Str('a\x80\xe4\xb8')).toBe('a\x80\xe4\xb8');
});
