import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { Log_W } from '@orsel/foundation/log/Log';
import { lockAsleepFailure } from './expectedFailures';
import { fetchLockParams, isLockOnline, parseLockParams } from './lockParams';

const OFF = 0;
export const ON_AND_ONLINE = 1;
const ON_BUT_OFFLINE = 2;

const { VideoRemoteLook } = featuresProfile.FEATURES_PROFILE.RemoteSetOptType;

async function fetchKeepAlive(
  deviceId: string,
  supportRemoteParameterSet: boolean,
): Promise<number> {
  if (!supportRemoteParameterSet) {
    // Older locks have keep-alive among their remote settings, as `VideoRemoteLook`.
    const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_REMOTE_SET_PARAMS({ deviceId });
    const setting = data?.find(({ optType }) => optType === VideoRemoteLook);
    return Number.parseInt(setting?.status ?? '', 10) || OFF;
  }
  const [config, { data: status }] = await Promise.all([
    fetchLockParams(deviceId),
    GENERAL_LOCK_API.GENERAL_LOCK_GET_LOCK_STATUS({ deviceId }),
  ]);
  if (parseLockParams(config.lockConfig).r_video !== 1) {
    return OFF;
  }
  return isLockOnline(status ?? {}) ? ON_AND_ONLINE : ON_BUT_OFFLINE;
}

/** Returns `ON_AND_ONLINE`, `ON_BUT_OFFLINE` or `OFF`. Also returns `OFF` if the request fails. */
export async function getKeepAlive(
  deviceId: string,
  supportRemoteParameterSet: boolean,
): Promise<number> {
  try {
    return await fetchKeepAlive(deviceId, supportRemoteParameterSet);
  } catch (error) {
    Log_W('The keep-alive state of a lock could not be loaded', error);
    return OFF;
  }
}

type KeepAliveLock = Pick<
  CardDeviceInfoModel,
  'deviceId' | 'supportRemoteParameterSet' | 'remoteParameterSetVersion'
>;

/** Throws unless keep-alive is on and the lock is online. */
export async function requireKeepAlive(
  card: KeepAliveLock,
  { failureTypeIfOff = DomainType.NOT_OPEN_KEEPALIVE }: { failureTypeIfOff?: number } = {},
): Promise<void> {
  const state = await fetchKeepAlive(card.deviceId, card.supportRemoteParameterSet);
  if (state !== ON_AND_ONLINE) {
    const failureType =
      state === ON_BUT_OFFLINE ? DomainType.OPEN_KEEPALIVE_NOT_ONLINE : failureTypeIfOff;
    throw lockAsleepFailure(failureType, card);
  }
}
