import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { Log_W } from '@orsel/foundation/log/Log';
import { lockAsleepFailure } from './expectedFailures';
import { fetchLockParams, lockOnlineState, paramsOf } from './lockParams';

// A lock saves its battery and sleeps; then it hears of remote operations only when somebody wakes it
// at the door. Its owner can have it keep itself reachable, and some operations need that.

const OFF = 0;
export const ONLINE = 1;
const OFFLINE = 2;

const { VideoRemoteLook } = featuresProfile.FEATURES_PROFILE.RemoteSetOptType;

/** 0 the lock does not keep itself reachable, 1 it does and is online, 2 it should but is offline. */
async function readKeepAlive(
  deviceId: string,
  supportRemoteParameterSet: boolean,
): Promise<number> {
  if (!supportRemoteParameterSet) {
    const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_REMOTE_SET_PARAMS({ deviceId });
    const setting = data?.find(({ optType }) => optType === VideoRemoteLook);
    return Number.parseInt(setting?.status ?? '', 10) || OFF;
  }
  const [config, { data: status }] = await Promise.all([
    fetchLockParams(deviceId),
    GENERAL_LOCK_API.GENERAL_LOCK_GET_LOCK_STATUS({ deviceId }),
  ]);
  if (paramsOf(config.lockConfig).r_video !== 1) {
    return OFF;
  }
  return lockOnlineState(status ?? {}) === ONLINE ? ONLINE : OFFLINE;
}

/** The same for whoever only wants to know; off when it can't be read. */
export async function getKeepAlive(
  deviceId: string,
  supportRemoteParameterSet: boolean,
): Promise<number> {
  try {
    return await readKeepAlive(deviceId, supportRemoteParameterSet);
  } catch (error) {
    Log_W('Whether a lock is kept alive is not known', error);
    return OFF;
  }
}

type KeptLock = Pick<
  CardDeviceInfoModel,
  'deviceId' | 'supportRemoteParameterSet' | 'remoteParameterSetVersion'
>;

/** Goes on when the lock can be reached. `type` is that of the refusal when it does not try to be. */
export async function requireKeepAlive(
  card: KeptLock,
  type: number = DomainType.NOT_OPEN_KEEPALIVE,
): Promise<void> {
  const state = await readKeepAlive(card.deviceId, card.supportRemoteParameterSet);
  if (state !== ONLINE) {
    const reason = state === OFFLINE ? DomainType.OPEN_KEEPALIVE_NOT_ONLINE : type;
    throw lockAsleepFailure(reason, card);
  }
}
