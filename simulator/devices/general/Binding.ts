import { createDecipheriv, createHmac, randomBytes, randomInt } from 'node:crypto';
import type { Account } from '../../cloud/accounts/Account';
import { Refusal } from '../../Refusal';
import type { Lock } from '../lock/Lock';

/** How long a person takes to type the code at the lock. */
const TYPING = 6000;

/** The lock has its administrator. `sealed`: the secret between them under the account's key. */
type Bind = (account: Account, secret: Buffer, sealed: string) => void;

/** What an app hands in for the lock, after it has read the lock's code. */
export interface BindInfo {
  readonly tid: string;
  readonly code: string;
  readonly data: string;
  readonly mac: string;
  readonly aesCiphertext: string;
}

const halves = /.{32}/g;

/** A new lock shows a code, and takes the account that reads it for its administrator. */
export class Binding {
  private readonly tid = randomBytes(16).toString('hex');
  private readonly code = String(randomInt(100_000, 1_000_000));
  private readonly key = randomBytes(32).toString('hex');
  private info: (BindInfo & { readonly account: Account; readonly secret: Buffer }) | undefined;
  private isDone = false;

  constructor(
    private readonly lock: Lock,
    private readonly deviceId: string,
    private readonly bind: Bind,
  ) {}

  /** The text of the QR code. The person has typed their phone number before. */
  codeFor({ owner: mobile }: Account): string {
    const { deviceId: dId, lock, tid: tId, key, code: sms } = this;
    return JSON.stringify({ mobile, sms, sn: lock.serial, dId, key, tId, v: 1 });
  }

  take(account: Account, info: BindInfo) {
    if (this.info) {
      throw new Refusal('ERR_HTTP_SERVER_DATA_EXIST');
    }
    if (info.tid !== this.tid || info.code !== this.code) {
      throw new Refusal('ERROR_SYSTEM_ERROR', 'This is not the code that the lock shows');
    }
    this.info = { ...info, account, secret: this.readSecret(account, info) };
    this.lock.world.clock.after(TYPING, () => this.typeCode());
  }

  /** The person types the code at the lock, which is theirs from then on. */
  typeCode() {
    const { info } = this;
    if (!info || this.isDone) {
      return;
    }
    this.isDone = true;
    this.bind(info.account, info.secret, info.aesCiphertext);
  }

  private readSecret({ userId, userKey }: Account, { data, mac }: BindInfo): Buffer {
    const [cipherKey = '', macKey = ''] = this.key.match(halves) ?? [];
    const cipher = createDecipheriv('aes-128-ecb', Buffer.from(cipherKey, 'hex'), null);
    const block = Buffer.concat([cipher.update(data, 'base64'), cipher.final()]);
    const expected = createHmac('sha256', Buffer.from(macKey, 'hex')).update(block);
    const [version, id, key] = [block[0], block.readBigUInt64LE(21), block.subarray(29)];
    if (mac !== expected.digest('base64') || version !== 1) {
      throw new Refusal('ERROR_SYSTEM_ERROR', 'The lock can’t read the block');
    }
    if (Number(id) !== userId || key.toString() !== userKey?.publicKey) {
      throw new Refusal('ERROR_SYSTEM_ERROR', 'The block names another user');
    }
    return block.subarray(1, 21);
  }
}
