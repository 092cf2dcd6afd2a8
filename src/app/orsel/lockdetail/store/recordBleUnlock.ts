import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { reportKeyUse } from '@orsel/framework/lock/reportKeyUse';

/** Counts the use of Bluetooth unlocking for the usage statistics. */
export const recordBleUnlock = (card: CardDeviceInfoModel): void =>
  reportKeyUse(card, identity.USER_ACTION.ACTION_KEY_FEATURE_BLE_UNLOCK);
