import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { generalLocks } from './GeneralLocalManagerController';

/**
 * Commands that suspend and resume lock users or their keys remotely. The lock fetches them when it contacts
 * its cloud. `subject`: name of a user on the lock, or serial number of a key.
 */
export interface SuspensionCommands {
  setEnabled(
    enable: boolean,
    password: string,
    subject: string,
  ): Operation<{ readonly operatorId: number | string }>;
  /**
   * Cancels a command that the lock hasn't fetched yet. Only the user who sent the command can do this.
   * Undefined for General locks.
   */
  readonly cancel?: (subject: string) => Operation<unknown>;
}

const { UserManage } = featuresProfile.FEATURES_PROFILE.Code;

export const getSuspensionCommands = (
  card: CardDeviceInfoModel,
): { readonly users: SuspensionCommands; readonly keys: SuspensionCommands } =>
  card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General ? general(card) : tolvin(card);

function tolvin(card: CardDeviceInfoModel) {
  const { lockSn, useKeyType } = card;
  // Says whether the lock accepts unencrypted commands.
  const userManageEntry = card.featuresProfile?.findLast(({ Code }) => Code === UserManage);
  return {
    users: {
      setEnabled: (enable: boolean, password: string, userName: string) =>
        tolvinLocks()[enable ? 'enableLockUser' : 'disableLockUser'](
          password,
          lockSn,
          userName,
          useKeyType,
          userManageEntry,
        ),
      cancel: (userName: string) => tolvinLocks().undoRemoteLockUserHandle(card, userName),
    },
    keys: {
      // Locks without a `UserManage` entry can still suspend keys. `{}` selects the encrypted protocol.
      setEnabled: (enable: boolean, password: string, keySn: string) =>
        tolvinLocks()[enable ? 'enableKey' : 'disableKey'](
          password,
          lockSn,
          keySn,
          useKeyType,
          userManageEntry ?? {},
        ),
      cancel: (keySn: string) => tolvinLocks().undoRemoteKeyHandle(card, keySn),
    },
  };
}

function general(card: CardDeviceInfoModel) {
  return {
    users: {
      setEnabled: (enable: boolean, password: string, userName: string) =>
        generalLocks()[enable ? 'enableLockUser' : 'disableLockUser'](password, card, userName),
    },
    keys: {
      setEnabled: (enable: boolean, password: string, keySn: string) =>
        generalLocks()[enable ? 'enableKey' : 'disableKey'](password, card, keySn),
    },
  };
}
