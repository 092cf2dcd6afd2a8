import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { GeneralLockStatus, ParamsConfig } from '@orsel/cloud/api/responses/generalLock';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import type { LockParams } from '../types';

const { TIMEOUT } = remoteOperations.PARAMS_CONFIG;

/** Nothing is known of a lock that has told nothing yet. */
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

/** Empty for a side that has told nothing yet. Fails when the text is none of a configuration. */
export const paramsOf = (text: string | null | undefined): LockParams =>
  text ? parseJsonObject(text) : {};

/**
 * Whether the lock's side holds. What the app has asked for counts until the lock has told its state
 * again, but not for ever: a lock that never answered has not done it.
 */
export function isLockSideCurrent(app: LockParams, lock: LockParams, { timestamp }: ParamsConfig) {
  return (
    app.u_time === undefined || (lock.u_time ?? 0) > app.u_time || timestamp - app.u_time > TIMEOUT
  );
}

/** 0 off, 1 on, 2 asleep; newer locks tell it in the second field. */
export const lockOnlineState = ({ online, onlineV2 }: GeneralLockStatus) => onlineV2 ?? online;
