import { createCipheriv } from 'node:crypto';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { GeneralLock } from '../../devices/general/GeneralLock';
import { hashPassword } from '../../devices/general/People';
import type { Account } from '../accounts/Account';
import type { Visit } from '../Visits';
import { buildAnswerHeader } from './answerVisit';

const { REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;

/** The request that answers a visitor. Only the user's signature of `data` is missing. */
export interface EncryptedVisitAnswer {
  readonly tid: string;
  readonly keySn: string;
  readonly data: string;
  readonly result: number;
  readonly openStatus: number;
}

/** Encrypts an answer for a web page, which doesn't know the secret that the user shares with the lock. */
export function encryptVisitAnswer(
  generalLock: GeneralLock,
  visit: Visit,
  answer: { readonly account: Account; readonly operation: number; readonly password: string },
): EncryptedVisitAnswer {
  const { account, operation, password } = answer;
  const { secret } = generalLock.people.findOrAddPhone(account);
  const cipher = createCipheriv('aes-128-ecb', secret.subarray(0, 16), null);
  const message = Buffer.concat([
    buildAnswerHeader(visit, generalLock.lock.serial, account.userId, operation),
    Buffer.from(password && hashPassword(password), 'hex'),
  ]);
  const data = Buffer.concat([cipher.update(message), cipher.final()]).toString('base64');
  return {
    tid: visit.tid,
    // The lock accepts any phone of the account.
    keySn: account.certificates.at(-1)?.uid ?? '',
    data: JSON.stringify({ v: 1, uid: String(account.userId), operation, data }),
    result: operation === REFUSE ? 1 : 0,
    openStatus: operation,
  };
}
