import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { LookOutsideStatus } from '@orsel/cloud/api/responses/generalLock';
import { isTransient, isUnanswered } from '@orsel/cloud/rest/requestFailures';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { videoChannelName } from '@orsel/lockfamilies/videoChannelName';
import { addConnectivityListener } from '@platform/connectivity';
import { requireKeepAlive } from './shared/keepAlive';
import { signedInUser } from './shared/signedInUser';

const { LOCK_JOINED_ROOM, APP_CANCEL } = remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

/** A request to show the door with the lock's camera. */
export interface MonitorTask {
  /** Task ID. */
  readonly tid: string;
}

/** Stops earlier tasks of this user first, because a lock can only have one task at a time. */
export async function startMonitoring(card: CardDeviceInfoModel): Promise<MonitorTask> {
  const settings = currentUserSettings();
  // If the app was closed while a task was running, only the task's stored ID is left.
  const last = await settings.getLookOutsideTaskId();
  await stopAll(last ? [...unconfirmedStops, last] : [...unconfirmedStops]);
  await requireKeepAlive(card, { failureTypeIfOff: DomainType.LOCK_NOT_OPEN_KEEPALIVE });
  const { deviceId } = card;
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ({ deviceId });
  settings.setLookOutsideTaskId(data.tid);
  return data;
}

export interface MonitorStatus extends LookOutsideStatus {
  /** Channel of the video, once the lock has joined it. */
  readonly channelName?: string;
}

/** Resolves to undefined until the lock has answered. */
export async function getMonitorStatus(
  { lockSn, deviceId }: CardDeviceInfoModel,
  tid: string,
): Promise<MonitorStatus | null | undefined> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS({ tid });
  return data?.code === LOCK_JOINED_ROOM
    ? { ...data, channelName: await videoChannelName(lockSn, deviceId) }
    : data;
}

/** `cmd`: a command in `REMOTE_LOOK_OUTSIDE_CMD` that the app can send. */
export async function sendMonitorCommand(tid: string, cmd: number) {
  if (!tid) {
    throw new Error("The lock wasn't asked to show the door");
  }
  const user = signedInUser();
  const sign = await user.sign('UTF-8', tid, user.userId, cmd);
  return GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_CMD({ tid, cmd, sign }, user.session);
}

/**
 * IDs of tasks that the app has stopped, but that the cloud may still consider active. The cloud rejects new
 * tasks while an old one is active.
 */
const unconfirmedStops = new Set<string>();
let stopListening: () => void = () => undefined;

/** If the cloud is unreachable, tries again when the phone is online, and before the next task starts. */
export async function stopMonitoring(tid: string) {
  if (unconfirmedStops.size === 0) {
    onNextSignOut(clearUnconfirmedStops);
    stopListening = addConnectivityListener(
      ({ isConnected }) => void (isConnected && stopAll([...unconfirmedStops])),
    );
  }
  unconfirmedStops.add(tid);
  try {
    const response = await sendMonitorCommand(tid, APP_CANCEL);
    discardTask(tid);
    return response;
  } catch (error) {
    const canRetry = isUnanswered(error) || (error instanceof ApiException && isTransient(error));
    if (!canRetry) {
      // For example, the task is already over.
      discardTask(tid);
    }
    throw error;
  }
}

/**
 * Sends a stop command that was built by a web page. If the request fails, the task ID stays stored, so that
 * `startMonitoring` can stop the task.
 */
export async function stopMonitoringForPage(command: Readonly<Record<string, unknown>>) {
  const response = await GENERAL_LOCK_API.GENERAL_LOCK_LOOK_OUTSIDE_CMD_BY_PARAMS(command);
  clearMonitorTaskId(command.tid);
  return response;
}

const stopAll = (tids: readonly string[]) =>
  Promise.allSettled([...new Set(tids)].map(stopMonitoring));

function discardTask(tid: string) {
  clearMonitorTaskId(tid);
  unconfirmedStops.delete(tid);
  if (unconfirmedStops.size === 0) {
    stopListening();
  }
}

/** Clears the stored task ID, unless a new task has started since. */
export async function clearMonitorTaskId(tid: unknown) {
  const settings = currentUserSettings();
  if ((await settings.getLookOutsideTaskId()) === tid) {
    settings.setLookOutsideTaskId('');
  }
}

const clearUnconfirmedStops = () => [...unconfirmedStops].forEach(discardTask);
