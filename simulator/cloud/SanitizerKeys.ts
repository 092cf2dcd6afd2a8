import { locks } from '@orsel/foundation/constants/locks';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { encryptDeviceSecret, issueLicence } from './deviceKeys';

const { MASTER, NORMAL } = locks.DEVICE_ROLE;

interface EncryptedKeys {
  /** Label of the key that encrypts the sanitizer's own key. Locks have the same field, hence the name. */
  readonly remoteUnlockKeyLabel: string;
  readonly localKeyCiphertext: string;
}

/** A sanitizer's keys in the cloud. They are encrypted, and the cloud can't decrypt them. */
export class SanitizerKeys implements EncryptedKeys {
  readonly remoteUnlockKeyLabel: string;
  readonly localKeyCiphertext: string;
  /** Each user's licence to decrypt the sanitizer's key, and the user's role. */
  private readonly licences = new Map<Account, { token: string; role: number }>();

  constructor(
    private readonly world: World,
    { remoteUnlockKeyLabel, localKeyCiphertext }: EncryptedKeys,
  ) {
    this.remoteUnlockKeyLabel = remoteUnlockKeyLabel;
    this.localKeyCiphertext = localKeyCiphertext;
  }

  /** For a sanitizer that is already set up when it is added to the world. */
  static create(world: World, localKey: Buffer): SanitizerKeys {
    const { remoteUnlockKeyLabel, ciphertext } = encryptDeviceSecret(world, localKey);
    return new SanitizerKeys(world, { remoteUnlockKeyLabel, localKeyCiphertext: ciphertext });
  }

  addOwner(account: Account, token: string): this {
    this.licences.set(account, { token, role: MASTER });
    return this;
  }

  share(account: Account, token: string) {
    this.licences.set(account, { token, role: NORMAL });
  }

  roleOf(account: Account): number {
    // Users without a stored licence are owners from the sample data.
    return this.licences.get(account)?.role ?? MASTER;
  }

  licenceOf(account: Account): string {
    const stored = this.licences.get(account);
    return stored?.token ?? issueLicence(this.world, this.remoteUnlockKeyLabel, account).licToken;
  }
}
