import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { recordKeyUse } from '@orsel/framework/lock/recordKeyUse';

/** Counts the use of Bluetooth unlocking for the usage statistics. */
export const reportBleUnlock = (card: CardDeviceInfoModel): void =>
  recordKeyUse(card, identity.USER_ACTION.ACTION_KEY_FEATURE_BLE_UNLOCK);
