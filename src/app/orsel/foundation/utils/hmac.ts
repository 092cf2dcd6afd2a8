/*
 * Computes HMAC-SHA256 for hex strings. The library takes the key first, whereas `hmacSHA256`
 * takes the data first.
 */
import { hmac as mac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';

class Hmac {
  /** Takes hex strings and returns lower-case hex. */
  hmacSHA256(data: string, key: string): string {
    return bytesToHex(mac(sha256, hexToBytes(key), hexToBytes(data)));
  }
}

export const hmac = new Hmac();
