import { createDecipheriv, createHmac, randomBytes, randomInt } from 'node:crypto';
import type { Account } from '../../cloud/accounts/Account';
import { encrypt } from '../../keys/cipher';
import { ServiceError } from '../../ServiceError';
import type { Lock } from '../lock/Lock';

/** How long the user takes to type the code on the lock. */
const TYPING_MS = 6000;

type Bind = (account: Account, secret: Buffer, encryptedSecret: string) => void;

/** The app's request after it has scanned the lock's QR code. */
export interface BindInfo {
  /** ID of the binding process, from the QR code. */
  readonly tid: string;
  readonly code: string;
  readonly data: string;
  /** Message authentication code of the decrypted `data`. */
  readonly mac: string;
  /** The new secret, encrypted with the account's key. */
  readonly aesCiphertext: string;
}

/** The lock's future administrator. */
interface Administrator {
  readonly account: Account;
  /** 20 bytes that only the lock and this account know. */
  readonly secret: Buffer;
  /** `secret`, encrypted with the account's key. */
  readonly encryptedSecret: string;
}

/** 16 bytes in hex. */
const hexKeyPattern = /.{32}/g;

interface QrData {
  readonly serial: string;
  readonly deviceId: string;
  /** The app shows this code, and the user types it on the lock. */
  readonly code: string;
  /** Two keys of 16 bytes, in hex: one encrypts `BindInfo.data`, the other authenticates it. */
  readonly key: string;
  readonly tid: string;
}

/** The text of a lock's QR code. It contains the phone number that the user has typed on the lock. */
export const buildBindingQrText = (
  { fullPhoneNumber: mobile }: Account,
  { serial: sn, deviceId: dId, code: sms, key, tid: tId }: QrData,
) => JSON.stringify({ mobile, sms, sn, dId, key, tId, v: 1 });

/** Binds a new lock: the account that scans its QR code becomes the administrator. */
export class Binding {
  private readonly tid = randomBytes(16).toString('hex');
  private readonly code = String(randomInt(100_000, 1_000_000));
  private readonly key = randomBytes(32).toString('hex');
  private administrator: Administrator | undefined;
  private isDone = false;

  constructor(
    private readonly lock: Lock,
    private readonly deviceId: string,
    private readonly bind: Bind,
  ) {}

  getQrText(account: Account): string {
    const { deviceId, lock, tid, key, code } = this;
    return buildBindingQrText(account, { serial: lock.serial, deviceId, code, key, tid });
  }

  submitBindInfo(account: Account, info: BindInfo) {
    this.checkCode(info);
    const secret = this.readSecret(account, info);
    this.setAdministrator({ account, secret, encryptedSecret: info.aesCiphertext });
  }

  checkCode({ tid, code }: Pick<BindInfo, 'tid' | 'code'>) {
    if (tid !== this.tid || code !== this.code) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', "The code doesn't match the one on the lock");
    }
  }

  /** Web pages can't create the secret, so the cloud creates one. */
  bindFromWebPage(account: Account) {
    const secret = randomBytes(20);
    const block = Buffer.concat([Buffer.of(1), secret]);
    this.setAdministrator({
      account,
      secret,
      encryptedSecret: encrypt(block, account.userKey?.publicKey ?? ''),
    });
  }

  private setAdministrator(administrator: Administrator) {
    // The same account may repeat the request after a lost response.
    if (this.administrator && this.administrator.account !== administrator.account) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    this.administrator = administrator;
    this.lock.world.clock.schedule(TYPING_MS, () => this.enterCode());
  }

  /** The user types the code on the lock and becomes its administrator. */
  enterCode() {
    const { administrator } = this;
    if (!administrator || this.isDone) {
      return;
    }
    this.isDone = true;
    this.bind(administrator.account, administrator.secret, administrator.encryptedSecret);
  }

  private readSecret({ userId, userKey }: Account, { data, mac }: BindInfo): Buffer {
    const [cipherKey = '', macKey = ''] = this.key.match(hexKeyPattern) ?? [];
    const cipher = createDecipheriv('aes-128-ecb', Buffer.from(cipherKey, 'hex'), null);
    const block = Buffer.concat([cipher.update(data, 'base64'), cipher.final()]);
    const expected = createHmac('sha256', Buffer.from(macKey, 'hex')).update(block);
    // Version (1 byte), secret (20 bytes), user ID (8 bytes), and the user's public key.
    const [version, id, publicKey] = [block[0], block.readBigUInt64LE(21), block.subarray(29)];
    if (mac !== expected.digest('base64') || version !== 1) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', "The lock can't decrypt the block");
    }
    if (Number(id) !== userId || publicKey.toString() !== userKey?.publicKey) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The block belongs to another user');
    }
    return block.subarray(1, 21);
  }
}
