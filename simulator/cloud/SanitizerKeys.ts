import { locks } from '@orsel/foundation/constants/locks';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { license, sealSecret } from './deviceKeys';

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
    const { remoteUnlockKeyLabel, ciphertext } = sealSecret(world, localKey);
    this.remoteUnlockKeyLabel = remoteUnlockKeyLabel;
    this.localKeyCiphertext = ciphertext;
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
    return shared || license(this.world, this.remoteUnlockKeyLabel, account).licToken;
  }
}
