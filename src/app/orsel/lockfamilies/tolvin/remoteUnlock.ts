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

/** Somebody stands at the door of one of the user's locks. */
export interface PendingUnlock extends RemoteUnlockTask {
  /** Of a video call. */
  readonly channelName?: string;
}

/** That of "RemoteUnlock" in the lock's features. */
export interface RemoteUnlockEntry {
  readonly Local?: string;
}

export interface RemoteUnlockTarget {
  readonly lockSn: string;
  readonly deviceId: string;
}

/** The cloud lists the requests of all the user's locks. */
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
  // The code that ends a task may stand on the envelope alone.
  return data || resultCode !== 0 ? { ...data, code: data?.code ?? resultCode } : null;
}

/** A whole lock password opens; without one the request is refused. */
const isOpening = (password: string) => password.length === locks.LOCK_INPUT_PWD_LENGTH.DEFAULT;

interface Answer {
  readonly task: RemoteUnlockTask;
  readonly password: string;
  readonly keyType: number;
  /** The phone's certificate id. */
  readonly keySn: string;
}

/** Gives null, and sends nothing, when the lock goes by none of the protocols here. */
export async function answerTolvinRemoteUnlock(
  task: RemoteUnlockTask | null | undefined,
  password: string,
  keyType: number,
  entry: RemoteUnlockEntry | undefined,
): Promise<EnvelopeA | null> {
  if (!task) {
    return null;
  }
  const send = entry?.Local && protocolSenders[entry.Local];
  if (!send) {
    return null;
  }
  const keySn = await PeripheralBleService.getInstance().getCertId(keyType, false);
  if (!keySn) {
    throw new BLEException(
      BleErrorCode.BLE_CURRENT_KEY_NO_EXIT,
      'The lock knows no key of the phone',
    );
  }
  return acceptIfAlreadyAnswered(
    task,
    !isOpening(password),
    send({ task, password, keyType, keySn }),
  );
}

const protocolSenders: Readonly<
  Record<string, ((answer: Answer) => Promise<EnvelopeA>) | undefined>
> = {
  [protocol.RemoteUnlockNormal]: sendSigned,
  [protocol.RemoteUnlockD6KeyboardBle]: sendByPhone,
  [protocol.RemoteUnlockKeyboardSoftAP]: sendByPhone,
  [protocol.RemoteUnlockD6ScanQR](answer) {
    const config = Config.getInstance();
    return sendEnciphered(answer, `${config.getCountryCode()}-${config.getAccount()}`);
  },
};

/** `closeReason` of a request that somebody has refused. */
const REFUSED = 1;

/**
 * The phone repeats an answer of which it has heard nothing, and the cloud refuses that, for the request is
 * closed. When this very user has closed it that way, their answer has been taken. One who hangs up after
 * letting the visitor in has refused nobody.
 */
export async function acceptIfAlreadyAnswered(
  { tid }: Pick<RemoteUnlockTask, 'tid'>,
  isRefusal: boolean,
  answer: Promise<EnvelopeA>,
): Promise<EnvelopeA> {
  const reply = await answer;
  if (reply.resultCode !== errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED) {
    return reply;
  }
  const { data } = await OrselAPI.CHECK_REMOTE_TASK_RESULT({ tid });
  const isOwn = data?.mobile === Config.getInstance().getAccount();
  const isSame = (data?.closeReason === REFUSED) === isRefusal;
  return isOwn && isSame ? { ...reply, resultCode: 0 } : reply;
}

async function sendSigned(answer: Answer): Promise<EnvelopeA> {
  const { task, password, keyType, keySn } = answer;
  const phone = PeripheralBleService.getInstance();
  const text = recordOf(answer, keySn);
  const data = await phone.base64GBKEncode(text);
  if (!isOpening(password)) {
    return OrselAPI.OPT_CANCEL_REMOTE_UNLOCK_TASK({ tid: task.tid, keySn, data });
  }
  const sign = await phone.signDataBase64String(text, false, keyType);
  return OrselAPI.OPT_REMOTE_UNLOCK_TASK({ tid: task.tid, keySn, sign, data });
}

function sendByPhone(answer: Answer): Promise<EnvelopeA> {
  return sendEnciphered(answer, answer.keySn);
}

async function sendEnciphered(answer: Answer, dealer: string): Promise<EnvelopeA> {
  const { task, password, keyType, keySn } = answer;
  const data = await encryptVkmCommand(task.caller, recordOf(answer, dealer));
  const sign = await PeripheralBleService.getInstance().signDataBase64String(data, true, keyType);
  const result = resultOf(password);
  return OrselAPI.OPT_REMOTE_UNLOCK_TASK_VKM({ tid: task.tid, keySn, sign, data, result });
}

const resultOf = (password: string) => (isOpening(password) ? 0 : 1);

/** What the lock reads. The order of the fields is the lock's. */
function recordOf({ task, password }: Answer, dealer: string): string {
  const { tid, caller, code, rand } = task;
  const pwd = md5Hex(password);
  return JSON.stringify({ dealer, tid, caller, code, pwd, result: resultOf(password), rand });
}
