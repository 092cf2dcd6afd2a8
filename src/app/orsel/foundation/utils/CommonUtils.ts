import { Log_D } from '../log/Log';
import { settings } from '../settings';
import { aes } from './aes';
import { hexUtils } from './hexUtils';
import { getFileName, uuid } from './StringUtils';

type Text = string | null | undefined;

export class CommonUtils {
  static readonly getFileName = getFileName;
  static readonly uuid = uuid;

  /** Back ends also send the string "null" for a missing value. */
  static isEmpty(value: unknown): value is undefined | null | '' | 'null' {
    return value === undefined || value === null || value === '' || value === 'null';
  }

  /** Ignores case. Different kinds of empty values, such as null and an empty string, are not equal. */
  static equals(first: Text, second: Text): boolean {
    if (first === second) {
      return true;
    }
    if (CommonUtils.isEmpty(first) || CommonUtils.isEmpty(second)) {
      return false;
    }
    return first.toLowerCase() === second.toLowerCase();
  }

  /**
   * Splits the text into parts of this length and reverses their order. With a length of 2, it reverses the
   * bytes of a hex string. Returns an empty string if the text can't be split evenly.
   */
  static reverseStringWithLength(text: string, length: number): string {
    if (text.length % length !== 0) {
      Log_D('分割位数不能被总长度整除');
      return '';
    }
    const parts = text.match(new RegExp(`.{${length}}`, 'gs')) ?? [];
    return parts.reverse().join('');
  }

  /** Encrypts a phone number. The result is always the same, because storage keys contain it. */
  static encryptAccount(account: Text): string | null {
    if (!account) {
      return null;
    }
    const bytes = hexUtils.stringToBytes(account);
    return aes.encryptWithPkcs7(settings.avatarKey, hexUtils.bytes2HexString(bytes));
  }

  /** Returns a meaningless string if the text is not an encrypted account. */
  static decryptAccount(encrypted: Text): string | null {
    if (!encrypted) {
      return null;
    }
    const bytes = hexUtils.hex2Bytes(aes.decryptWithPkcs7(settings.avatarKey, encrypted));
    return hexUtils.bytesToString(bytes);
  }
}
