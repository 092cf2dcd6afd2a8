import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { listClassOf } from '@orsel/lockchannel/keyKinds';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { runInAction } from 'mobx';
import type { KeyType } from '../routes';
import { keyTypeInfo } from './keyTypeInfo';

// What the lock has is the same for all screens: `BleMessageController` keeps the users, whose records are
// shared. So none of this depends on the screen that asks.

export const findLockUser = (id: number) =>
  managedLock().lockUsers?.find(({ lockUserId }) => lockUserId === id);

export const readUsers = (): Operation<readonly LockUserRecord[]> =>
  managedLock().requests.sendAndWait(
    () => managedUsers().sendUserListFromLock(),
    ble.BLE_P_CMD_USER_LIST_RET,
  );

export function readKeys(owner: number, keyType: KeyType): Operation<readonly LockKeyRecord[]> {
  const { listClass, count } = keyTypeInfo[keyType];
  const question = managedLock().requests.sendAndWait(
    () => managedUsers().sendGetKeysListFromLock(owner, [listClass]),
    ble.BLE_P_CMD_KEY_LIST_RET,
    {
      isAnswer: (keys) =>
        keys.every((key) => key.lockUserId === owner && listClassOf(key.keyId) === listClass),
    },
  );
  return mapOutcome(question, (keys) => {
    const user = findLockUser(owner);
    runInAction(() => {
      if (user) {
        user[count] = keys.length;
        user.keys.set(listClass, keys);
      }
    });
    return keys;
  });
}
