import { statistics } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';

const { ACTION_ID } = identity.USER_ACTION;

/**
 * Records in the usage statistics that this phone's key was used for a lock. `feature`: one of the
 * `ACTION_KEY_FEATURE_…` constants.
 */
export function recordPhoneKeyUse(
  { connectType: keyType, lockSn: sn }: Pick<CardDeviceInfoModel, 'connectType' | 'lockSn'>,
  feature: number,
): void {
  const use = { keyType, sn, feature };
  statistics().event(ACTION_ID.ACTION_KEY, use);
}
