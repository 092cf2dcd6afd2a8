import { Config } from '@orsel/foundation/session/Config';
import { readStorage, writeStorageForStringV2 } from '@orsel/foundation/storage/StorageUtils';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { CloudKeys } from './DeviceKeys';

/** How far a call has come that must not be made twice. */
export type Progress = 'tried' | 'accepted';

export interface UnsavedEntry {
  readonly keys: CloudKeys;
  readonly savingKeys?: Progress;
  readonly savingLicense?: Progress;
}

type Entries = Readonly<Record<string, UnsavedEntry | undefined>>;

/**
 * The keys that were sent to locks and are not in the cloud yet, by the locks' serials. A lock that
 * holds keys takes no others, so they must survive whatever stops the app in between.
 */
export class UnsavedKeys {
  private readonly key =
    `${CommonUtils.encryptAccount(Config.getInstance().getAccount())}unsaved_lock_keys`;

  async find(lockSn: string): Promise<UnsavedEntry | undefined> {
    return (await this.read())[lockSn];
  }

  /** Without an entry: forgets it. Fails when the phone can't store that. */
  async put(lockSn: string, entry: UnsavedEntry | undefined): Promise<void> {
    const entries = await this.read();
    if (entry || entries[lockSn]) {
      await writeStorageForStringV2(this.key, JSON.stringify({ ...entries, [lockSn]: entry }));
    }
  }

  private async read(): Promise<Entries> {
    // Only `put` writes there.
    return ((await readStorage(this.key)) ?? {}) as Entries;
  }
}
