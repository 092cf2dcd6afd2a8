import type { EnvelopeA } from '@orsel/cloud/api/envelopes';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { RemoteUnlockOutcome, RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { Config } from '@orsel/foundation/session/Config';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { videoChannelName } from '../videoChannelName';
import { encryptVkmCommand } from './vkm';

const { VIDEO } = remoteOperations.REMOTE_UNLOCK_TYPE_TOLVIN;
const protocol = featuresProfile.FEATURES_PROFILE.Local.RemoteUnlock;

/** Request of a visitor at one of the user's locks. */
export interface PendingUnlock extends RemoteUnlockTask {
  /** Only set for video calls. */
  readonly channelName?: string;
}

/** The "RemoteUnlock" entry of a lock's features. */
export interface RemoteUnlockEntry {
  /** Name of the protocol, such as "RemoteUnlockNormal". */
  readonly Local?: string;
}

export interface RemoteUnlockTarget {
  readonly lockSn: string;
  readonly deviceId: string;
}

/**
 * Finds the request at this lock among those at all locks of the user. `caller` is the serial number of a
 * lock.
 */
export async function getRemoteUnlockTask(lock: RemoteUnlockTarget): Promise<PendingUnlock | null> {
  const { data } = await OrselAPI.GET_REMOTE_UNLOCK_TASK();
  const task = data?.find(({ deviceId, caller }) =>
    deviceId ? deviceId === lock.deviceId : !!caller && CommonUtils.equals(caller, lock.lockSn),
  );
  if (task?.openType !== VIDEO) {
    return task ?? null;
  }
  const channelName = await videoChannelName(task.deviceId || task.caller, task.rand);
  return { ...task, channelName };
}

export async function checkRemoteTaskResult(
  task: Pick<RemoteUnlockTask, 'tid'> | null | undefined,
): Promise<RemoteUnlockOutcome | null> {
  if (!task) {
    return null;
  }
  const { data, resultCode } = await OrselAPI.CHECK_REMOTE_TASK_RESULT({ tid: task.tid });
  // For a closed request, the cloud may send the code outside `data`.
  return data || resultCode !== 0 ? { ...data, code: data?.code ?? resultCode } : null;
}

/** A password of six digits asks the lock to open the door. Anything else refuses the visitor. */
const isOpening = (password: string) => password.length === locks.LOCK_INPUT_PWD_LENGTH.DEFAULT;

interface Answer {
  readonly task: RemoteUnlockTask;
  readonly password: string;
  readonly keyType: number;
  /** ID of the phone's certificate. */
  readonly keySn: string;
  readonly beforeSending: () => void;
}

export async function answerTolvinRemoteUnlock(
  task: RemoteUnlockTask | null | undefined,
  password: string,
  keyType: number,
  entry: RemoteUnlockEntry | undefined,
  beforeSending = () => {},
): Promise<EnvelopeA | null> {
  if (!task) {
    return null;
  }
  const send = entry?.Local && protocolSenders[entry.Local];
  if (!send) {
    return null;
  }
  // `false`: the ID is for the cloud, not for a lock.
  const keySn = await PeripheralBleService.getInstance().getCertId(keyType, false);
  if (!keySn) {
    throw new BLEException(
      BleErrorCode.BLE_CURRENT_KEY_NO_EXIT,
      'The lock has no key for this phone',
    );
  }
  return succeedIfAlreadyAnswered(
    task,
    !isOpening(password),
    send({ task, password, keyType, keySn, beforeSending }),
  );
}

const protocolSenders: Readonly<
  Record<string, ((answer: Answer) => Promise<EnvelopeA>) | undefined>
> = {
  [protocol.RemoteUnlockNormal]: sendSigned,
  [protocol.RemoteUnlockD6KeyboardBle]: sendEncryptedWithCertId,
  [protocol.RemoteUnlockKeyboardSoftAP]: sendEncryptedWithCertId,
  [protocol.RemoteUnlockD6ScanQR](answer) {
    // These locks identify the user by phone number instead of the phone's certificate.
    const config = Config.getInstance();
    return sendEncrypted(answer, `${config.getCountryCode()}-${config.getAccount()}`);
  },
};

/** `closeReason` of a refused request. */
const REFUSED = 1;

/**
 * Treats "task closed" as a success if this user has closed the task with the same answer: the phone retries
 * when a response is lost.
 */
export async function succeedIfAlreadyAnswered(
  { tid }: Pick<RemoteUnlockTask, 'tid'>,
  isRefusal: boolean,
  request: Promise<EnvelopeA>,
): Promise<EnvelopeA> {
  const response = await request;
  if (response.resultCode !== errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED) {
    return response;
  }
  const { data } = await OrselAPI.CHECK_REMOTE_TASK_RESULT({ tid });
  const isOwn = data?.mobile === Config.getInstance().getAccount();
  const isSame = (data?.closeReason === REFUSED) === isRefusal;
  return isOwn && isSame ? { ...response, resultCode: 0 } : response;
}

async function sendSigned(answer: Answer): Promise<EnvelopeA> {
  const { task, password, keyType, keySn } = answer;
  const bleService = PeripheralBleService.getInstance();
  const text = serializeAnswer(answer, keySn);
  const data = await bleService.base64GBKEncode(text);
  if (!isOpening(password)) {
    return OrselAPI.OPT_CANCEL_REMOTE_UNLOCK_TASK({ tid: task.tid, keySn, data });
  }
  // `false`: the text isn't in Base64.
  const sign = await bleService.signDataBase64String(text, false, keyType);
  answer.beforeSending();
  return OrselAPI.OPT_REMOTE_UNLOCK_TASK({ tid: task.tid, keySn, sign, data });
}

function sendEncryptedWithCertId(answer: Answer): Promise<EnvelopeA> {
  return sendEncrypted(answer, answer.keySn);
}

async function sendEncrypted(answer: Answer, dealer: string): Promise<EnvelopeA> {
  const { task, password, keyType, keySn } = answer;
  const data = await encryptVkmCommand(task.caller, serializeAnswer(answer, dealer));
  const sign = await PeripheralBleService.getInstance().signDataBase64String(data, true, keyType);
  const result = toResult(password);
  answer.beforeSending();
  return OrselAPI.OPT_REMOTE_UNLOCK_TASK_VKM({ tid: task.tid, keySn, sign, data, result });
}

const toResult = (password: string) => (isOpening(password) ? 0 : 1);

/** The lock requires this order of fields. `dealer`: who answers the visitor. */
function serializeAnswer({ task, password }: Answer, dealer: string): string {
  const { tid, caller, code, rand } = task;
  const pwd = md5Hex(password);
  return JSON.stringify({ dealer, tid, caller, code, pwd, result: toResult(password), rand });
}
