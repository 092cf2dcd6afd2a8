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

export const findLockUser = (id: number) =>
  managedLock().lockUsers?.find(({ lockUserId }) => lockUserId === id);

export const readUsers = (): Operation<readonly LockUserRecord[]> =>
  managedLock().requests.sendAndWait(
    () => managedUsers().sendUserListFromLock(),
    ble.BLE_P_CMD_USER_LIST_RET,
  );

export function readKeys(userId: number, keyType: KeyType): Operation<readonly LockKeyRecord[]> {
  const { listClass, countField } = keyTypeInfo[keyType];
  const request = managedLock().requests.sendAndWait(
    () => managedUsers().sendGetKeysListFromLock(userId, [listClass]),
    ble.BLE_P_CMD_KEY_LIST_RET,
    {
      // Ignores late answers that contain another list.
      isAnswer: (keys) =>
        keys.every((key) => key.lockUserId === userId && listClassOf(key.keyId) === listClass),
    },
  );
  return mapOutcome(request, (keys) => {
    const user = findLockUser(userId);
    runInAction(() => {
      if (user) {
        user[countField] = keys.length;
        user.keys.set(listClass, keys);
      }
    });
    return keys;
  });
}
