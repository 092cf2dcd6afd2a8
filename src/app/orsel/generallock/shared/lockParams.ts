import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { GeneralLockStatus, ParamsConfig } from '@orsel/cloud/api/responses/generalLock';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import type { LockParams } from '../types';

const { TIMEOUT } = remoteOperations.PARAMS_CONFIG;

export async function fetchLockParams(
  deviceId: string,
  signal?: AbortSignal,
): Promise<ParamsConfig> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_PARAMS_CONFIG(
    { deviceId },
    undefined,
    signal,
  );
  return data ?? { timestamp: 0 };
}

export const parseLockParams = (text: string | null | undefined): LockParams =>
  text ? parseJsonObject(text) : {};

/**
 * True until the lock has applied the last change that was made in the app, or `TIMEOUT` has passed.
 * `timestamp`: the cloud's current time.
 */
export function isAppChangePending(
  appParams: LockParams,
  lockParams: LockParams,
  { timestamp }: ParamsConfig,
) {
  return (
    appParams.u_time !== undefined &&
    (lockParams.u_time ?? 0) <= appParams.u_time &&
    timestamp - appParams.u_time <= TIMEOUT
  );
}

/** 0 offline, 1 online, 2 asleep. */
export const lockOnlineState = ({ online, onlineV2 }: GeneralLockStatus) => onlineV2 ?? online;

export const isLockOnline = (status: GeneralLockStatus) => lockOnlineState(status) === 1;
