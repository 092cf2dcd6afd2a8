import { locks } from '@orsel/foundation/constants/locks';
import { authKeys } from '../keys/AuthKeys';
import { encrypt } from '../keys/cipher';
import { Refusal } from '../Refusal';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';

const { MASTER, NORMAL } = locks.DEVICE_ROLE;

/** What the cloud holds of a sanitizer's own key. It can't read it. */
export class SanitizerKeys {
  readonly remoteUnlockKeyLabel: string;
  readonly localKeyCiphertext: string;
  /** Of those with whom the owner has shared the sanitizer. */
  private readonly licences = new Map<Account, string>();

  constructor(
    private readonly world: World,
    localKey: Buffer,
  ) {
    const keys = authKeys(world);
    const inHex = Buffer.from(localKey.toString('hex').toUpperCase());
    this.remoteUnlockKeyLabel = keys.create();
    this.localKeyCiphertext = encrypt(inHex, keys.find(this.remoteUnlockKeyLabel).publicKey);
  }

  share(account: Account, licToken: string) {
    this.licences.set(account, licToken);
  }

  roleOf(account: Account): number {
    return this.licences.has(account) ? NORMAL : MASTER;
  }

  /** Owners have had theirs since before this world began. */
  licenceOf(account: Account): string {
    const shared = this.licences.get(account);
    if (shared) {
      return shared;
    }
    if (!account.userKey) {
      throw new Refusal('ERROR_HTTP_USER_NOT_AUTH', 'The user has no key');
    }
    const request = {
      authKeyLabel: this.remoteUnlockKeyLabel,
      toUserKeyLabel: account.userKey.label,
    };
    return authKeys(this.world).license(JSON.stringify(request));
  }
}
