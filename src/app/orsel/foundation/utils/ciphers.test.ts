/*
 * Checks the AES, HMAC and SM2 helpers against independent implementations. Node.js computes the
 * expected AES and HMAC values while the tests run, and the SM2 cases are split into their DER
 * elements and put together again by the encoder. Random AES keys and data cover the normal path,
 * while fixed blocks cover broken padding and invalid text.
 */
import { createCipheriv, createHmac, randomBytes } from 'node:crypto';
import { aes } from './aes';
import { encodeSM2Cipher } from './encodeSM2Cipher';
import { hmac } from './hmac';

/**
 * Read as hex, these 32 digits are a key of 16 bytes.
 */
const key = '000102030405060708090a0b0c0d0e0f';

/**
 * Without padding, the length of `data` must be a multiple of 16, or `final` throws. In return,
 * the caller decides what the last bytes are.
 */
function encrypt(keyBytes: Buffer, data: Buffer, padded = true): string {
  // The key length selects the cipher: 16 bytes give "aes-128-ecb". ECB has no initialization
  // vector, hence null.
  const cipher = createCipheriv(`aes-${keyBytes.length * 8}-ecb`, keyBytes, null);
  cipher.setAutoPadding(padded);
  return Buffer.concat([cipher.update(data), cipher.final()]).toString('base64');
}

// Covers the three key sizes of AES and the edges of the padding: empty data becomes one block of
// padding, and 16 bytes get a whole extra block.
test.each([
  [16, 0],
  [16, 11],
  [24, 16],
  [32, 100],
])('with an AES key of %i bytes, encrypts %i bytes like Node.js', (keyLength, length) => {
  const keyBytes = randomBytes(keyLength);
  const data = randomBytes(length);
  const cipherText = encrypt(keyBytes, data);
  const hexKey = keyBytes.toString('hex').toUpperCase();
  expect(aes.encryptWithPkcs7(hexKey, data.toString('hex').toUpperCase())).toBe(cipherText);
  expect(aes.decryptWithPkcs7(hexKey, cipherText)).toBe(data.toString('hex'));
});

test('returns a meaningless result for a wrong key or invalid data, without throwing', () => {
  // The last byte is the length of the padding.
  const endingIn = (last: number) =>
    encrypt(Buffer.from(key, 'hex'), Buffer.from([...Array(15).fill(7), last]), false);
  // 17 is more than the 16 bytes there are, so nothing remains.
  expect(aes.decryptWithPkcs7(key, endingIn(17))).toBe('');
  expect(aes.decryptWithPkcs7(key, endingIn(0))).toBe(`${'07'.repeat(15)}00`);
  // 16 - 14 leaves two bytes. The removed bytes are 7 instead of 14, so the content of the padding
  // isn't checked.
  expect(aes.decryptWithPkcs7(key, endingIn(14))).toBe('0707');
  expect(aes.decryptWithPkcs7(key, '13912345678')).toBe('');
  expect(aes.decryptWithPkcs7(key, '')).toBe('');
});

test('decrypts data without padding, and throws if it is not valid UTF-8', () => {
  // `aes.decrypt` takes the hex digits of the key as text, encoded in Base64.
  const keyText = Buffer.from(key).toString('base64');
  const decrypt = (data: Buffer) =>
    aes.decrypt(keyText, encrypt(Buffer.from(key, 'hex'), data, false));
  // The text fills exactly one block: 3 bytes for the byte order mark, 6 for the ideographs, 5 for
  // " code" and 2 zeros. None of them may get lost.
  expect(decrypt(Buffer.from('\ufeff门锁 code\0\0'))).toBe('\ufeff门锁 code\0\0');
  // The byte 0xff never occurs in UTF-8.
  expect(() => decrypt(Buffer.alloc(16, 0xff))).toThrow();
});

test('signs a message with HMAC-SHA256', () => {
  for (const data of ['', 'sanitizer on']) {
    const expected = createHmac('sha256', Buffer.from(key, 'hex')).update(data).digest('hex');
    expect(hmac.hmacSHA256(Buffer.from(data).toString('hex'), key)).toBe(expected);
  }
});

test('formats 32-bit words as hex bytes', () => {
  // Words may be signed: -1 has the bits 0xFFFFFFFF. The highest byte of a word comes first.
  expect(aes.wordArrayToHexStr([1, -1])).toBe('00 00 00 01 FF FF FF FF');
  expect(aes.wordArrayToHexStr([])).toBe('');
});

// Created by "openssl pkeyutl -encrypt" with an SM2 key. Spaces separate the header and the content of each
// element.
test.each([
  '3072 021f 458523f3613ecf99edb555fb6dab81f899b278ad7a046f104ca0958bde4e52 0221 00c81cba72c2ccf0eb687fbb7b6a77fd2ddea64daa223769e20a302fc2e66b45be 0420 6e41e5abb8a1a8b7766eefa2ea73ff1c5421fa4676b672ded2cb11a518117584 040a 930689ad21af7c59ad0c',
  '3072 0220 00a41146da0351767b0c4c222e9d922f3ee30d6d2d492f857232607d9d0b2e2f 0220 53d825cdf190db935bb4d765e57fd287d3704a97cc936eba9face42dbcd905df 0420 635c1c75e3c7b4f90e22c8abbdadeb7a180cc16e51ad4ac2206a189eaba14d6a 040a 811261ea899fb5b4f178',
  '30820133 0221 0081dafc9ad79f485c3cfa75c77eef08f20f5946a7d2cecd48a3ddc54de3ca86d7 0221 009be67d3170e010d5138bd2d3eadacad342d6556cd7dbb6aa78e946fdd040f3c5 0420 4b461643cd9dbb86029fb87b51369371edbb062676c09a7532a14c495e31ac77 0481c8 4bec8d219e180d06fb4a2485fb5efc6bc7ed597ccee79db9f7ca112ac0c54bdd7e56021c79278c5ccf3d5f6466e397df2ba131ab31d46912824276ed5915dc3bc62e45eb76e53b1af105fe8027bc60778bad19e054517249604f9754e286d7f3bb95e8c0453e591723350d8f1175ba74aac6c55853db6150e416e9b3cd3ec43f83be9d26ac5a9253078458cf5598a6f31afaf54b2d280d4d8b667fc1258821639b3eee7dc4b96b08cd542f0d075de37b5c628595feb5cb9cb4b5c02b0997392633f1d11b9d08f30c',
])('encodes an SM2 ciphertext like OpenSSL, case %#', (expected) => {
  // The skipped positions are the headers: first that of the whole sequence, then one before each
  // content.
  const [, , x = '', , y = '', , hash = '', , cipher = ''] = expected.split(' ');
  // Coordinates always have 32 bytes, but DER integers vary in length.
  const toCoordinate = (derInteger: string) => derInteger.slice(-64).padStart(64, '0');
  // In the first case, x has 31 bytes (021f) and is padded to 64 digits, while y has an extra zero
  // byte in front (0221) that is cut off. The encoder has to restore both forms.
  const der = encodeSM2Cipher(toCoordinate(x), toCoordinate(y), hash, cipher);
  expect(Buffer.from(der).toString('hex')).toBe(expected.replaceAll(' ', ''));
});
