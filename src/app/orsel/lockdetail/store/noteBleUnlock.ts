import { BehaviorStatisticsController } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import { identity } from '@orsel/foundation/constants/identity';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';

const { ACTION_ID, ACTION_KEY_FEATURE_BLE_UNLOCK: feature } = identity.USER_ACTION;

/** For the statistics of how keys are used; they count attempts, whatever came of them. */
export function noteBleUnlock({ connectType: keyType, lockSn: sn }: CardDeviceInfoModel): void {
  const use = { keyType, sn, feature };
  BehaviorStatisticsController.getInstance().event(null, ACTION_ID.ACTION_KEY, use);
}
