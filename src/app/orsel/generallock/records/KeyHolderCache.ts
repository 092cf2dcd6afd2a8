import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Log_W } from '@orsel/foundation/log/Log';
import { fetchUsersAndPendingChanges } from '../lockUsers';
import type { KeyHolders } from './unlockRecords';

const { BindBJ6ToUser, AddUserForBJ6Auth } = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

/** Caches the users of BJ6 locks, whose records contain the users' IDs, but no names. */
export class KeyHolderCache {
  private readonly cache = new Map<string, KeyHolders>();

  get({ deviceId }: CardDeviceInfoModel): KeyHolders | undefined {
    return this.cache.get(deviceId);
  }

  /** Keeps the cached data if the request fails. */
  async reload(card: CardDeviceInfoModel): Promise<void> {
    const { deviceId } = card;
    try {
      const { users, pendingChanges } = await fetchUsersAndPendingChanges(card);
      const pending = pendingChanges.filter(
        ({ optType }) => optType === BindBJ6ToUser || optType === AddUserForBJ6Auth,
      );
      this.cache.set(deviceId, { users, pending });
    } catch (error) {
      Log_W('The key holders of a lock could not be loaded', error);
    }
  }
}
