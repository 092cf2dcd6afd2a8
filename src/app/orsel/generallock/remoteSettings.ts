import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { RemoteSetting } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

/** As the lock has them, each with the value that it is asked for. */
export async function getRemoteSetParams({
  deviceId,
}: Pick<CardDeviceInfoModel, 'deviceId'>): Promise<RemoteSetting[]> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_REMOTE_SET_PARAMS({ deviceId });
  return data ?? [];
}

export interface SettingOfLock {
  readonly optType: number;
  readonly status: string | undefined;
  readonly lockInfo: CardDeviceInfoModel;
}

/** One of them; a lock that was never asked for it has the model's own value. */
export async function getSettingOfLock(
  lockInfo: CardDeviceInfoModel,
  optType: number,
): Promise<SettingOfLock> {
  const rows = await getRemoteSetParams(lockInfo);
  const entry = lockInfo.featuresProfile?.find(({ Code }) => Code === 'RemoteSet');
  const usual = entry?.Items?.find(({ OptType }) => OptType === optType)?.DefaultVal;
  const status = rows.find((row) => row.optType === optType)?.status ?? usual;
  return { optType, status, lockInfo };
}
