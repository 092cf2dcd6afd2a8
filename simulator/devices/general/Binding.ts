import { createDecipheriv, createHmac, randomBytes, randomInt } from 'node:crypto';
import type { Account } from '../../cloud/accounts/Account';
import { encrypt } from '../../keys/cipher';
import { ServiceError } from '../../ServiceError';
import type { Lock } from '../lock/Lock';

/** How long a person takes to type the code at the lock. */
const TYPING_MS = 6000;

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

/** Who is to have the lock, and the secret between the two: plain, and under the account's key. */
interface Owner {
  readonly account: Account;
  readonly secret: Buffer;
  readonly sealed: string;
}

const halves = /.{32}/g;

interface CodeData {
  readonly serial: string;
  readonly deviceId: string;
  readonly code: string;
  readonly key: string;
  readonly tid: string;
}

/** What a lock's code says to the app of this account, whose number somebody has typed at the lock. */
export const buildBindingQrText = (
  { fullPhoneNumber: mobile }: Account,
  { serial: sn, deviceId: dId, code: sms, key, tid: tId }: CodeData,
) => JSON.stringify({ mobile, sms, sn, dId, key, tId, v: 1 });

/** A new lock shows a code, and takes the account that reads it for its administrator. */
export class Binding {
  private readonly tid = randomBytes(16).toString('hex');
  private readonly code = String(randomInt(100_000, 1_000_000));
  private readonly key = randomBytes(32).toString('hex');
  private owner: Owner | undefined;
  private isDone = false;

  constructor(
    private readonly lock: Lock,
    private readonly deviceId: string,
    private readonly bind: Bind,
  ) {}

  getQrText(reader: Account): string {
    const { deviceId, lock, tid, key, code } = this;
    return buildBindingQrText(reader, { serial: lock.serial, deviceId, code, key, tid });
  }

  submitAppInfo(account: Account, info: BindInfo) {
    this.checkCode(info);
    const secret = this.readSecret(account, info);
    this.expect({ account, secret, sealed: info.aesCiphertext });
  }

  checkCode({ tid, code }: Pick<BindInfo, 'tid' | 'code'>) {
    if (tid !== this.tid || code !== this.code) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'This is not the code that the lock shows');
    }
  }

  /** For a web page, which has no secrets: the platform makes what an app would. */
  bindFromWebPage(account: Account) {
    const secret = randomBytes(20);
    const block = Buffer.concat([Buffer.of(1), secret]);
    this.expect({ account, secret, sealed: encrypt(block, account.userKey?.publicKey ?? '') });
  }

  private expect(owner: Owner) {
    // An app that got no answer tries again.
    if (this.owner && this.owner.account !== owner.account) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    this.owner = owner;
    this.lock.world.clock.schedule(TYPING_MS, () => this.typeCode());
  }

  /** The person types the code at the lock, which is theirs from then on. */
  typeCode() {
    const { owner } = this;
    if (!owner || this.isDone) {
      return;
    }
    this.isDone = true;
    this.bind(owner.account, owner.secret, owner.sealed);
  }

  private readSecret({ userId, userKey }: Account, { data, mac }: BindInfo): Buffer {
    const [cipherKey = '', macKey = ''] = this.key.match(halves) ?? [];
    const cipher = createDecipheriv('aes-128-ecb', Buffer.from(cipherKey, 'hex'), null);
    const block = Buffer.concat([cipher.update(data, 'base64'), cipher.final()]);
    const expected = createHmac('sha256', Buffer.from(macKey, 'hex')).update(block);
    const [version, id, key] = [block[0], block.readBigUInt64LE(21), block.subarray(29)];
    if (mac !== expected.digest('base64') || version !== 1) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The lock can’t read the block');
    }
    if (Number(id) !== userId || key.toString() !== userKey?.publicKey) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The block names another user');
    }
    return block.subarray(1, 21);
  }
}
