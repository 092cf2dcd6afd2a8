import type { LookOutsideStatus } from '@orsel/cloud/api/answers/generalLock';
import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { videoChannelName } from '@orsel/lockfamilies/videoChannelName';
import { requireKeepAlive } from './shared/keepAlive';
import { signedInUser } from './shared/signedInUser';

const { LOCK_JOINED_ROOM, APP_CANCEL } = remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

/** The lock's camera is asked to show the door. */
export interface Look {
  readonly tid: string;
}

/** One user at a time can watch. */
export async function requestLook(card: CardDeviceInfoModel): Promise<Look> {
  await requireKeepAlive(card, DomainType.LOCK_NOT_OPEN_KEEPALIVE);
  const { deviceId } = card;
  return (await GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ({ deviceId })).data;
}

export interface LookStatus extends LookOutsideStatus {
  /** Where to meet the lock, once it is there. */
  readonly channelName?: string;
}

/** Nothing until the lock has answered. */
export async function getLookStatus(
  { lockSn, deviceId }: CardDeviceInfoModel,
  tid: string,
): Promise<LookStatus | null | undefined> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS({ tid });
  return data?.code === LOCK_JOINED_ROOM
    ? { ...data, channelName: await videoChannelName(lockSn, deviceId) }
    : data;
}

/** `cmd`: one of those in `REMOTE_LOOK_OUTSIDE_CMD` that the app sends. */
export async function commandLook(tid: string, cmd: number) {
  if (!tid) {
    throw new Error('The lock was not asked to show the door');
  }
  const user = signedInUser();
  const sign = await user.sign('UTF-8', tid, user.userId, cmd);
  return GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_CMD({ tid, cmd, sign }, user.session);
}

export const closeLook = (tid: string) => commandLook(tid, APP_CANCEL);
