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

/**
 * `operation`: one of D1_REMOTE_UNLOCK_TASK_OPEN_STATUS. `beforeSending` can throw to prevent the answer.
 */
export async function answerD1RemoteUnlock(
  task: D1RemoteUnlockTask,
  operation: number,
  password: string,
  beforeSending: () => void,
) {
  const { tid } = task;
  // ANSWER only accepts the video call, which needs no proof.
  const data = operation === ANSWER ? null : await createProof(task, operation, password);
  beforeSending();
  const reply = await D1_API.OPT_REMOTE_UNLOCK_TASK({ tid, data, openStatus: operation });
  // The phone retries when a response is lost. The cloud then reports that the request was already answered.
  const wasAnswered = reply.code === ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1;
  return wasAnswered && (await isAnsweredBySignedInUser(tid)) ? { ...reply, code: 0 } : reply;
}

/** Compares names, because the cloud reports no user ID. A missing name counts as the signed-in user. */
async function isAnsweredBySignedInUser(tid: string): Promise<boolean> {
  const { data } = await D1_API.CHECK_REMOTE_TASK_RESULT({ tid });
  return !data?.userName || data.userName === Config.getInstance().getUserName();
}

/** Proves to the lock that the user has its key and knows its password, without sending either. */
async function createProof(
  { lockSn, data: cipher }: D1RemoteUnlockTask,
  operation: number,
  password: string,
): Promise<string> {
  const phone = new SystemManager();
  const { data: auth } = await D1_API.GET_LOCK_AUTH_INFO({ lockSn });
  const key = await new QEVManager().decryptDataWithAuthKey(auth.licToken, auth.aesCiphertext);
  const random = aes.decrypt(key, cipher);

  const uid = Config.getInstance().getUserId();
  const passwordHash = await phone.SHA256(lockSn + random + password);
  const hex = await phone.SHA256(passwordHash + uid + operation);
  const proof = JSON.stringify({ version: 'v1', uid, operation, hex });
  return arrayBufferToBase64(hexUtils.stringToBytes(proof));
}
