import { statistics } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';

const { ACTION_ID } = identity.USER_ACTION;

/**
 * For the statistics of how keys are used; they count attempts, whatever came of them. `feature`: an
 * `ACTION_KEY_FEATURE_…` of `USER_ACTION`.
 */
export function reportKeyUse(
  { connectType: keyType, lockSn: sn }: Pick<CardDeviceInfoModel, 'connectType' | 'lockSn'>,
  feature: number,
): void {
  const use = { keyType, sn, feature };
  statistics().event(ACTION_ID.ACTION_KEY, use);
}
