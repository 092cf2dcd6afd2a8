import { getCerId } from '@orsel/appwide/phoneKeys';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { locks } from '@orsel/foundation/constants/locks';
import type { LockMessage } from './LockMessage';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

/** What the lock was asked to delete. */
export interface Deletion {
  /** Of a single key. */
  readonly keyId?: string;
}

/** How the lock answers when a key is gone. The second: the answer to a former order was lost. */
export const keyDeletedCodes: readonly number[] = [0, BleErrorCode.BLE_ERR_BIZ_KEY_NOT_EXISTS];

/**
 * Whether the lock answers that it doesn't know this phone any more. `deletion` is what it was asked to, if it
 * was, and `keyType` says where the phone's key lies.
 */
export async function hasDeletedPhone(
  message: LockMessage,
  deletion: Deletion | undefined,
  keyType: number = locks.USE_LOCAL_KEY_TYPE.DEFAULT,
): Promise<boolean> {
  if (!deletion) {
    return false;
  }
  switch (message.cmd) {
    case ble.BLE_P_CMD_USER_DELETE_RET:
      return message.data.retCode === 0 && message.data.admCurPhoneDel !== 0;
    case ble.BLE_P_CLEAR_AUTH_DATA_RET:
      return message.data === 0;
    case ble.BLE_P_CMD_KEY_DELETE_RET:
      return (
        keyDeletedCodes.includes(message.data) &&
        (await getCerId(keyType))?.toUpperCase() === deletion.keyId
      );
    default:
      return false;
  }
}
