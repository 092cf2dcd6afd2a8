import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** Returns lower-case hex. Clouds and locks use this hash for passwords. */
export const md5Hex = (text: string): string => bytesToHex(md5(utf8ToBytes(text)));
