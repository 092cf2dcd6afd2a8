import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { aes } from '@orsel/foundation/utils/aes';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';

const { FILE_HEADER_LENGTH, FILE_MAGIC, VERSION, ALGORITHM, FILE_TYPE, ENCRYPT_AES_KEY } =
  CONSTANT.FILE_ENCRYPT.FILE_HEADER;
const key = ENCRYPT_AES_KEY.USER_AVATAR_ENCRYPT_AES_KEY;
const magic = hexUtils.stringToBytes(FILE_MAGIC.LUTP);

// Files are read in Base64, but `SystemManager.saveFile` expects hex.

export const base64ToHex = (base64: string) =>
  hexUtils.bytes2HexString(base64ToArrayBuffer(base64));

/** Encrypts a Base64 picture for the upload. Returns hex. */
export function encryptAvatar(picture: string): string {
  const kind = [VERSION.V1, ALGORITHM.AES, FILE_TYPE.USER_AVATAR];
  const header = hexUtils.suffixZero([...magic, ...kind], FILE_HEADER_LENGTH);
  return (
    hexUtils.bytes2HexString(header) + base64ToHex(aes.encryptWithPkcs7(key, base64ToHex(picture)))
  );
}

/** Decrypts a downloaded Base64 file. Returns the picture in hex. Older files aren't encrypted. */
export function decryptAvatar(file: string): string {
  const bytes = base64ToArrayBuffer(file);
  return magic.every((byte, index) => bytes[index] === byte)
    ? aes.decryptWithPkcs7(key, arrayBufferToBase64(bytes.slice(FILE_HEADER_LENGTH)))
    : hexUtils.bytes2HexString(bytes);
}
