import { Log_D } from '../log/Log';
import { settings } from '../settings';
import { aes } from './aes';
import { hexUtils } from './hexUtils';
import { getFileName, uuid } from './StringUtils';

type Text = string | null | undefined;

export class CommonUtils {
  static readonly getFileName = getFileName;
  static readonly uuid = uuid;

  /** Back ends write a missing value as the text "null" too. */
  static isEmpty(value: unknown): value is undefined | null | '' | 'null' {
    return value === undefined || value === null || value === '' || value === 'null';
  }

  /** Ignores letter case. An empty text equals only itself. */
  static equals(first: Text, second: Text): boolean {
    if (first === second) {
      return true;
    }
    if (CommonUtils.isEmpty(first) || CommonUtils.isEmpty(second)) {
      return false;
    }
    return first.toLowerCase() === second.toLowerCase();
  }

  /** The text's pieces of that length in reverse order; with 2, the bytes of a hex text. */
  static reverseStringWithLength(text: string, length: number): string {
    if (text.length % length !== 0) {
      Log_D('分割位数不能被总长度整除');
      return '';
    }
    const pieces = text.match(new RegExp(`.{${length}}`, 'gs')) ?? [];
    return pieces.reverse().join('');
  }

  /** Keeps mobile numbers out of storage keys. Always the same for the same account. */
  static encryptAccount(account: Text): string | null {
    if (!account) {
      return null;
    }
    const bytes = hexUtils.stringToBytes(account);
    return aes.encryptWithPkcs7(settings.avatarKey, hexUtils.bytes2HexString(bytes));
  }

  /** A text that is no encrypted account gives a meaningless one and no failure. */
  static decryptAccount(encrypted: Text): string | null {
    if (!encrypted) {
      return null;
    }
    const bytes = hexUtils.hex2Bytes(aes.decryptWithPkcs7(settings.avatarKey, encrypted));
    return hexUtils.bytesToString(bytes);
  }
}
