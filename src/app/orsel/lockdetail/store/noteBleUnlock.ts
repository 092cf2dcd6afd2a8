import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';
import { noteKeyUse } from '@orsel/framework/lock/reportKeyUse';

export const noteBleUnlock = (card: CardDeviceInfoModel): void =>
  noteKeyUse(card, identity.USER_ACTION.ACTION_KEY_FEATURE_BLE_UNLOCK);
