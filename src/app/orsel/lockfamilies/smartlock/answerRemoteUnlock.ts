import type { D1RemoteUnlockTask } from '@orsel/cloud/api/answers/d1';
import { D1_API } from '@orsel/cloud/api/D1_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { aes } from '@orsel/foundation/utils/aes';
import { arrayBufferToBase64 } from '@orsel/foundation/utils/base64';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';

const { ANSWER } = remoteOperations.D1_REMOTE_UNLOCK_TASK_OPEN_STATUS;

/** `operation` is one of D1_REMOTE_UNLOCK_TASK_OPEN_STATUS. */
export async function answerRemoteUnlock(
  task: D1RemoteUnlockTask,
  operation: number,
  password: string,
) {
  const data = operation === ANSWER ? null : await proofOf(task, operation, password);
  return D1_API.OPT_REMOTE_UNLOCK_TASK({ tid: task.tid, data, openStatus: operation });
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
