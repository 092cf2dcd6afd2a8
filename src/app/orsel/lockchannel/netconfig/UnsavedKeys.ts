import { Config } from '@orsel/foundation/session/Config';
import { readStorage, writeStorageForStringV2 } from '@orsel/foundation/storage/StorageUtils';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { CloudKeys } from './DeviceKeys';

type Entries = Readonly<Record<string, CloudKeys | undefined>>;

/**
 * The keys that were sent to locks and are not in the cloud yet, by the locks' serials. A lock that
 * holds keys takes no others, so they must survive whatever stops the app in between.
 */
export class UnsavedKeys {
  private readonly key =
    `${CommonUtils.encryptAccount(Config.getInstance().getAccount())}unsaved_lock_keys`;

  async find(lockSn: string): Promise<CloudKeys | undefined> {
    return (await this.read())[lockSn];
  }

  /** Without keys: forgets the lock's. Fails when the phone can't store that. */
  async put(lockSn: string, keys: CloudKeys | undefined): Promise<void> {
    const entries = await this.read();
    if (keys || entries[lockSn]) {
      await writeStorageForStringV2(this.key, JSON.stringify({ ...entries, [lockSn]: keys }));
    }
  }

  private async read(): Promise<Entries> {
    // Only `put` writes there.
    return ((await readStorage(this.key)) ?? {}) as Entries;
  }
}
