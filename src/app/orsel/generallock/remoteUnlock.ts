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
  acceptIfAlreadyAnswered,
  getRemoteUnlockTask,
  type PendingUnlock,
  type RemoteUnlockEntry,
} from '@orsel/lockfamilies/tolvin/remoteUnlock';
import { getUnlockKey, MESSAGE_VERSION, passwordDigest } from './shared/lockKeys';
import { signedInUser } from './shared/signedInUser';

const { REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
const { RemoteUnlockGeneralScanQR } = featuresProfile.FEATURES_PROFILE.Local.RemoteUnlock;

/** The certificate id by which the cloud knows this phone. */
export const getPhoneKeySn = async () => (await getCerId(locks.USE_LOCAL_KEY_TYPE.DEFAULT)) ?? '';

/** Who stands at the doors of the user's locks, of whatever family. */
export async function getCurrentTasks(): Promise<readonly RemoteUnlockTask[]> {
  return (await OrselAPI.GET_REMOTE_UNLOCK_TASK()).data ?? [];
}

/** General locks are known by their device id alone. */
export const getTaskAt = ({
  deviceId,
}: Pick<CardDeviceInfoModel, 'deviceId'>): Promise<PendingUnlock | null> =>
  getRemoteUnlockTask({ deviceId, lockSn: '' });

interface ExistingUnlockTask {
  readonly remoteTask: (PendingUnlock & { readonly lockSn: string }) | null;
  readonly keySn: string;
}

/** Null when it is not known. */
export async function getRemoteUnlockTaskExist(
  deviceId: string,
): Promise<ExistingUnlockTask | null> {
  try {
    const [task, keySn] = await Promise.all([getTaskAt({ deviceId }), getPhoneKeySn()]);
    return { remoteTask: task && { ...task, lockSn: task.caller }, keySn };
  } catch (error) {
    Log_W('Whether somebody is at the door is not known', error);
    return null;
  }
}

interface VisitorAnswer {
  readonly task: RemoteUnlockTask | null;
  /** The user's own on the lock; empty when they have none, or need none. */
  readonly password: string;
  /** A `REMOTE_UNLOCK_TASK_OPEN_STATUS`. */
  readonly operation: number;
}

/** Gives null, and sends nothing, without a task and for locks that go by another protocol. */
export async function answerGeneralRemoteUnlock(
  card: CardDeviceInfoModel,
  entry: RemoteUnlockEntry | undefined,
  { task, password, operation }: VisitorAnswer,
): Promise<EnvelopeA | null> {
  if (!task || entry?.Local !== RemoteUnlockGeneralScanQR) {
    return null;
  }
  const user = signedInUser();
  const { aesKey } = await getUnlockKey(card.deviceId);
  // `rand` is the lock's, so that the answer serves no other visitor.
  const message = hexUtils.bytes2HexString([
    MESSAGE_VERSION,
    ...bytesOf(card.lockSn).reverse(),
    ...bytesOf(task.rand),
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
  return acceptIfAlreadyAnswered(
    task,
    isRefusal,
    OrselAPI.OPT_REMOTE_UNLOCK_TASK_VKM(answer, user.session),
  );
}

const bytesOf = (hex: string) => hexUtils.hex2Bytes(hex) ?? [];

/** For a web page that was left: the rest of the request is the page's own. */
export async function cancelForPage(params: Readonly<Record<string, unknown>>) {
  const keySn = await getPhoneKeySn();
  return OrselAPI.OPT_REMOTE_UNLOCK_TASK_VKM_BY_PARAMS({ ...params, keySn });
}
