import { statistics } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { identity } from '@orsel/foundation/constants/identity';

const { ACTION_ID } = identity.USER_ACTION;

/**
 * Records in the usage statistics that this phone has used its key for a lock, successfully or not.
 * `connectType`: the type of the key. `feature`: one of the `ACTION_KEY_FEATURE_…` constants in
 * `USER_ACTION`.
 */
export function recordPhoneKeyUse(
  { connectType: keyType, lockSn: sn }: Pick<CardDeviceInfoModel, 'connectType' | 'lockSn'>,
  feature: number,
): void {
  const use = { keyType, sn, feature };
  statistics().event(ACTION_ID.ACTION_KEY, use);
}
