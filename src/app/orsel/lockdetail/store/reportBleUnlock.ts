import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { recordPhoneKeyUse } from '@orsel/framework/lock/recordPhoneKeyUse';

/** Counts the use of Bluetooth unlocking for the usage statistics. */
export const reportBleUnlock = (card: CardDeviceInfoModel): void =>
  recordPhoneKeyUse(card, identity.USER_ACTION.ACTION_KEY_FEATURE_BLE_UNLOCK);
