import { getCerId } from '@orsel/appwide/phoneKeys';
import type { EnvelopeA } from '@orsel/cloud/api/envelopes';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Log_W } from '@orsel/foundation/log/Log';
import { aes } from '@orsel/foundation/utils/aes';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import {
  getRemoteUnlockTask,
  type PendingUnlock,
  type RemoteUnlockEntry,
  succeedIfAlreadyAnswered,
} from '@orsel/lockfamilies/tolvin/remoteUnlock';
import { getSharedKeys, MESSAGE_VERSION, passwordDigest } from './shared/lockKeys';
import { signedInUser } from './shared/signedInUser';

const { REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
const { RemoteUnlockGeneralScanQR } = featuresProfile.FEATURES_PROFILE.Local.RemoteUnlock;

/** Returns the certificate ID by which the cloud identifies this phone. */
export const getPhoneKeySn = async () => (await getCerId(locks.USE_LOCAL_KEY_TYPE.DEFAULT)) ?? '';

/** Returns the requests of visitors at all of the user's General and Tolvin locks. */
export async function getCurrentTasks(): Promise<readonly RemoteUnlockTask[]> {
  return (await OrselAPI.GET_REMOTE_UNLOCK_TASK()).data ?? [];
}

/** Requests at General locks contain the device ID, so the serial number isn't needed. */
export const getTaskAt = ({
  deviceId,
}: Pick<CardDeviceInfoModel, 'deviceId'>): Promise<PendingUnlock | null> =>
  getRemoteUnlockTask({ deviceId, lockSn: '' });

interface ExistingUnlockTask {
  readonly remoteTask: (PendingUnlock & { readonly lockSn: string }) | null;
  readonly keySn: string;
}

/** Returns the request of a visitor, if there is one, and the result of `getPhoneKeySn`. */
export async function getRemoteUnlockTaskExist(
  deviceId: string,
): Promise<ExistingUnlockTask | null> {
  try {
    const [task, keySn] = await Promise.all([getTaskAt({ deviceId }), getPhoneKeySn()]);
    // `caller` is the serial number of the lock.
    return { remoteTask: task && { ...task, lockSn: task.caller }, keySn };
  } catch (error) {
    Log_W('The pending visitor could not be loaded', error);
    return null;
  }
}

interface VisitorAnswer {
  readonly task: RemoteUnlockTask | null;
  /** The user's own password on the lock. Empty if they have none or don't need it. */
  readonly password: string;
  /** One of `REMOTE_UNLOCK_TASK_OPEN_STATUS`. */
  readonly operation: number;
  readonly beforeSending?: () => void;
}

/** Sends the user's answer to a visitor's request. Does nothing if the lock uses another protocol. */
export async function answerGeneralRemoteUnlock(
  card: CardDeviceInfoModel,
  entry: RemoteUnlockEntry | undefined,
  { task, password, operation, beforeSending }: VisitorAnswer,
): Promise<EnvelopeA | null> {
  if (!task || entry?.Local !== RemoteUnlockGeneralScanQR) {
    return null;
  }
  const user = signedInUser();
  const { aesKey } = await getSharedKeys(card.deviceId);
  // The lock creates a new `rand` for each visitor, so nobody can reuse this answer for another one.
  const message = hexUtils.bytes2HexString([
    MESSAGE_VERSION,
    ...toBytes(card.lockSn).reverse(),
    ...toBytes(task.rand),
    ...hexUtils.Int2Bytes(Number(user.userId), 8),
    operation,
    ...(password ? passwordDigest(password) : []),
  ]);
  const data = aes.encryptWithPkcs7(aesKey, message);
  const record = JSON.stringify({ v: 1, uid: user.userId, operation, data });
  const isRefusal = operation === REFUSE;
  const answer = {
    tid: task.tid,
    keySn: await getPhoneKeySn(),
    sign: await user.sign('UTF-8', record),
    data: record,
    result: isRefusal ? 1 : 0,
    openStatus: operation,
  };
  beforeSending?.();
  // General locks use the same call as VKM locks.
  return succeedIfAlreadyAnswered(
    task,
    isRefusal,
    OrselAPI.OPT_REMOTE_UNLOCK_TASK_VKM(answer, user.session),
  );
}

const toBytes = (hex: string) => hexUtils.hex2Bytes(hex) ?? [];

/** Cancels a visitor's request when its web page closes. Adds `keySn`, which the page doesn't know. */
export async function cancelForPage(params: Readonly<Record<string, unknown>>) {
  const keySn = await getPhoneKeySn();
  return OrselAPI.OPT_REMOTE_UNLOCK_TASK_VKM_BY_PARAMS({ ...params, keySn });
}
