import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { generalLocks } from './GeneralLocalManagerController';

/**
 * Switches users of a lock, or their keys, off and on from afar: the lock fetches the order when it next
 * calls its cloud. The `subject` is the name of a user on the lock, or the serial of a key.
 */
export interface Suspensions {
  /** `password`: the one that the lock wants to see. Gives who has ordered it. */
  setEnabled(
    enable: boolean,
    password: string,
    subject: string,
  ): Operation<{ readonly operatorId: number | string }>;
  /** Only for whoever gave the order, and until the lock has it. General locks don't know it. */
  readonly cancel?: (subject: string) => Operation<unknown>;
}

const { UserManage } = featuresProfile.FEATURES_PROFILE.Code;

export const suspensionsOf = (
  card: CardDeviceInfoModel,
): { readonly users: Suspensions; readonly keys: Suspensions } =>
  card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General ? general(card) : tolvin(card);

function tolvin(card: CardDeviceInfoModel) {
  const { lockSn, useKeyType } = card;
  const entry = card.featuresProfile?.findLast(({ Code }) => Code === UserManage);
  return {
    users: {
      setEnabled: (enable: boolean, password: string, userName: string) =>
        tolvinLocks()[enable ? 'enableLockUser' : 'disableLockUser'](
          password,
          lockSn,
          userName,
          useKeyType,
          entry,
        ),
      cancel: (userName: string) => tolvinLocks().undoRemoteLockUserHandle(card, userName),
    },
    keys: {
      // A lock without the entry reads what is enciphered for it.
      setEnabled: (enable: boolean, password: string, keySn: string) =>
        tolvinLocks()[enable ? 'enableKey' : 'disableKey'](
          password,
          lockSn,
          keySn,
          useKeyType,
          entry ?? {},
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
