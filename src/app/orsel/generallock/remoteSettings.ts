import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { RemoteSetting } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

/** Returns the current and the requested value of each setting. */
export async function getRemoteSetParams({
  deviceId,
}: Pick<CardDeviceInfoModel, 'deviceId'>): Promise<RemoteSetting[]> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_REMOTE_SET_PARAMS({ deviceId });
  return data ?? [];
}

export interface SettingOfLock {
  readonly optType: number;
  /** The value. */
  readonly status: string | undefined;
  readonly lockInfo: CardDeviceInfoModel;
}

/** A setting that was never changed has the default value of the lock's model. */
export async function getRemoteSetting(
  lockInfo: CardDeviceInfoModel,
  optType: number,
): Promise<SettingOfLock> {
  const rows = await getRemoteSetParams(lockInfo);
  const entry = lockInfo.featuresProfile?.find(({ Code }) => Code === 'RemoteSet');
  const defaultValue = entry?.Items?.find(({ OptType }) => OptType === optType)?.DefaultVal;
  const status = rows.find((row) => row.optType === optType)?.status ?? defaultValue;
  return { optType, status, lockInfo };
}
