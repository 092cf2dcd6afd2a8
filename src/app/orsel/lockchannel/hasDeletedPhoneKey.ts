import { getCerId } from '@orsel/appwide/phoneKeys';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { locks } from '@orsel/foundation/constants/locks';
import type { LockMessage } from './LockMessage';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

/** A delete command that was sent to the lock. It may delete this phone's key. */
export interface Deletion {
  /** Only set when a single key is deleted. */
  readonly keyId?: string;
}

/** Result codes after which the key no longer exists. */
export const keyDeletedCodes: readonly number[] = [0, BleErrorCode.BLE_ERR_BIZ_KEY_NOT_EXISTS];

/**
 * Returns whether `message` confirms that the lock has deleted this phone's key. `deletion`: the command that
 * was sent, if any.
 */
export async function hasDeletedPhoneKey(
  message: LockMessage,
  deletion: Deletion | undefined,
  keyType: number = locks.USE_LOCAL_KEY_TYPE.DEFAULT,
): Promise<boolean> {
  if (!deletion) {
    return false;
  }
  switch (message.cmd) {
    case ble.BLE_P_CMD_USER_DELETE_RET:
      // `admCurPhoneDel` isn't 0 if the deleted user owned this phone's key.
      return message.data.retCode === 0 && message.data.admCurPhoneDel !== 0;
    case ble.BLE_P_CLEAR_AUTH_DATA_RET:
      return message.data === 0;
    case ble.BLE_P_CMD_KEY_DELETE_RET:
      // The ID of a phone key is the ID of the phone's certificate.
      return (
        keyDeletedCodes.includes(message.data) &&
        (await getCerId(keyType))?.toUpperCase() === deletion.keyId
      );
    default:
      return false;
  }
}
