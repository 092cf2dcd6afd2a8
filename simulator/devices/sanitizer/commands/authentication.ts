import { createCipheriv, randomBytes } from 'node:crypto';
import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { SanitizerReturnCode } from '@orsel/sanitizer/logic/SanitizerReturnCode';
import { u16 } from '../../lock/fields';
import { type SanitizerCommands, sanitizerSuccess } from './Commands';

const NOT_AUTHENTICATED = 4609;

export const authentication: SanitizerCommands = {
  [ble.CMD_GET_BIND_RANDOM_CODE](sanitizer, _content, link) {
    if (!sanitizer.isOn) {
      return u16(SanitizerReturnCode.POWERED_OFF);
    }
    if (link.isAuthenticated) {
      return u16(SanitizerReturnCode.ALREADY_AUTHORISED);
    }
    // If the answer is late, the phone sends the command again. Both answers contain the same challenge, so
    // that either is valid.
    link.challenge ??= randomBytes(16);
    const cipher = createCipheriv('aes-128-ecb', sanitizer.localKey, null).setAutoPadding(false);
    return sanitizerSuccess(cipher.update(link.challenge));
  },

  /** The first byte is the purpose of the connection. The decrypted challenge follows. */
  [ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE](_sanitizer, content, link) {
    link.isAuthenticated = link.challenge?.equals(content.subarray(1)) ?? false;
    link.challenge = undefined;
    return link.isAuthenticated ? sanitizerSuccess() : u16(NOT_AUTHENTICATED);
  },
};
