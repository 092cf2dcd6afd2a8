import { statistics } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';

const { ACTION_ID } = identity.USER_ACTION;

/**
 * Reports the use of a key to the usage statistics, whether it succeeded or not. `feature` is an
 * `ACTION_KEY_FEATURE_…` of `USER_ACTION`.
 */
export function reportKeyUse(
  { connectType: keyType, lockSn: sn }: Pick<CardDeviceInfoModel, 'connectType' | 'lockSn'>,
  feature: number,
): void {
  const use = { keyType, sn, feature };
  statistics().event(ACTION_ID.ACTION_KEY, use);
}
