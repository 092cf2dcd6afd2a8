import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { LookOutsideStatus } from '@orsel/cloud/api/responses/generalLock';
import { isTransient, isUnanswered } from '@orsel/cloud/rest/unanswered';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { videoChannelName } from '@orsel/lockfamilies/videoChannelName';
import { addConnectivityListener } from '@platform/connectivity';
import { requireKeepAlive } from './shared/keepAlive';
import { signedInUser } from './shared/signedInUser';

const { LOCK_JOINED_ROOM, APP_CANCEL } = remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

/** The lock's camera is asked to show the door. */
export interface MonitorTask {
  readonly tid: string;
}

/** One user at a time can watch. */
export async function startMonitoring(card: CardDeviceInfoModel): Promise<MonitorTask> {
  const settings = currentUserSettings();
  // The phone may have ended the app in the middle of the last one.
  const last = await settings.getLookOutsideTaskId();
  await stopAll(last ? [...unconfirmedStops, last] : [...unconfirmedStops]);
  await requireKeepAlive(card, DomainType.LOCK_NOT_OPEN_KEEPALIVE);
  const { deviceId } = card;
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ({ deviceId });
  settings.setLookOutsideTaskId(data.tid);
  return data;
}

export interface MonitorStatus extends LookOutsideStatus {
  /** Where to meet the lock, once it is there. */
  readonly channelName?: string;
}

/** Nothing until the lock has answered. */
export async function getMonitorStatus(
  { lockSn, deviceId }: CardDeviceInfoModel,
  tid: string,
): Promise<MonitorStatus | null | undefined> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS({ tid });
  return data?.code === LOCK_JOINED_ROOM
    ? { ...data, channelName: await videoChannelName(lockSn, deviceId) }
    : data;
}

/** `cmd`: one of those in `REMOTE_LOOK_OUTSIDE_CMD` that the app sends. */
export async function sendMonitorCommand(tid: string, cmd: number) {
  if (!tid) {
    throw new Error('The lock was not asked to show the door');
  }
  const user = signedInUser();
  const sign = await user.sign('UTF-8', tid, user.userId, cmd);
  return GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_CMD({ tid, cmd, sign }, user.session);
}

/**
 * Looks that are over, which the cloud may not know yet. Until it does, nobody can look again, not even
 * this user.
 */
const unconfirmedStops = new Set<string>();
let stopListening: () => void = () => undefined;

/** Told again once the phone has a network, and before the next look, if the cloud can't hear it now. */
export async function stopMonitoring(tid: string) {
  if (unconfirmedStops.size === 0) {
    onSignOut(settleAllStops);
    stopListening = addConnectivityListener(
      ({ isConnected }) => void (isConnected && stopAll([...unconfirmedStops])),
    );
  }
  unconfirmedStops.add(tid);
  try {
    const answer = await sendMonitorCommand(tid, APP_CANCEL);
    settleStop(tid);
    return answer;
  } catch (error) {
    if (!isUnanswered(error) && !(error instanceof ApiException && isTransient(error))) {
      settleStop(tid);
    }
    throw error;
  }
}

/** For a web page, which has written the command itself. What the cloud can't hear is told before the next look. */
export async function stopMonitoringForPage(command: Readonly<Record<string, unknown>>) {
  const answer = await GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_CMD_BY_PARAMS(command);
  clearMonitorTaskId(command.tid);
  return answer;
}

const stopAll = (tids: readonly string[]) =>
  Promise.allSettled([...new Set(tids)].map(stopMonitoring));

function settleStop(tid: string) {
  clearMonitorTaskId(tid);
  unconfirmedStops.delete(tid);
  if (unconfirmedStops.size === 0) {
    stopListening();
  }
}

/** The next look need not close it. That one may have begun before the cloud has answered that this one is over. */
export async function clearMonitorTaskId(tid: unknown) {
  const settings = currentUserSettings();
  if ((await settings.getLookOutsideTaskId()) === tid) {
    settings.setLookOutsideTaskId('');
  }
}

const settleAllStops = () => [...unconfirmedStops].forEach(settleStop);
