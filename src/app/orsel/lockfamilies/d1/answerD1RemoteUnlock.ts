import { D1_API } from '@orsel/cloud/api/D1_API';
import type { D1RemoteUnlockTask } from '@orsel/cloud/api/responses/d1';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { aes } from '@orsel/foundation/utils/aes';
import { arrayBufferToBase64 } from '@orsel/foundation/utils/base64';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';

const { ANSWER } = remoteOperations.D1_REMOTE_UNLOCK_TASK_OPEN_STATUS;
const { ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1 } = errorCodes;

/** `operation` is one of D1_REMOTE_UNLOCK_TASK_OPEN_STATUS. */
export async function answerD1RemoteUnlock(
  task: D1RemoteUnlockTask,
  operation: number,
  password: string,
) {
  const { tid } = task;
  const data = operation === ANSWER ? null : await proofOf(task, operation, password);
  const reply = await D1_API.OPT_REMOTE_UNLOCK_TASK({ tid, data, openStatus: operation });
  // The phone repeats an answer of which it has heard nothing.
  const isTaken = reply.code === ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1;
  return isTaken && (await isAnsweredByUser(tid)) ? { ...reply, code: 0 } : reply;
}

/** The cloud tells by name who has dealt with a request, if they have one. */
async function isAnsweredByUser(tid: string): Promise<boolean> {
  const { data } = await D1_API.CHECK_REMOTE_TASK_RESULT({ tid });
  return !data?.userName || data.userName === Config.getInstance().getUserName();
}

/** Shows the lock that the user has its key and knows its password, without telling either. */
async function proofOf(
  { lockSn, data: cipher }: D1RemoteUnlockTask,
  operation: number,
  password: string,
): Promise<string> {
  const phone = new SystemManager();
  const { data: auth } = await D1_API.GET_LOCK_AUTH_INFO({ lockSn });
  const key = await new QEVManager().decryptDataWithAuthKey(auth.licToken, auth.aesCiphertext);
  const random = aes.decrypt(key, cipher);

  const uid = Config.getInstance().getUserId();
  const known = await phone.SHA256(lockSn + random + password);
  const hex = await phone.SHA256(known + uid + operation);
  const proof = JSON.stringify({ version: 'v1', uid, operation, hex });
  return arrayBufferToBase64(hexUtils.stringToBytes(proof));
}
