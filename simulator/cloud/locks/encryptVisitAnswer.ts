import { createCipheriv } from 'node:crypto';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { GeneralLock } from '../../devices/general/GeneralLock';
import { digest } from '../../devices/general/People';
import type { Account } from '../accounts/Account';
import type { Visit } from '../Visits';
import { headOf } from './answerVisit';

const { REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;

/** All that the cloud wants to hear of a visitor, but for the user's signature of `data`. */
export interface SealedAnswer {
  readonly tid: string;
  readonly keySn: string;
  readonly data: string;
  readonly result: number;
  readonly openStatus: number;
}

/** For web pages: the app does it by itself, with the secret that its user shares with the lock. */
export function sealAnswer(
  home: GeneralLock,
  visit: Visit,
  answer: { readonly account: Account; readonly operation: number; readonly password: string },
): SealedAnswer {
  const { account, operation, password } = answer;
  const { secret } = home.people.phoneOf(account);
  const cipher = createCipheriv('aes-128-ecb', secret.subarray(0, 16), null);
  const message = Buffer.concat([
    headOf(visit, home.lock.serial, account.userId, operation),
    Buffer.from(password && digest(password), 'hex'),
  ]);
  const data = Buffer.concat([cipher.update(message), cipher.final()]).toString('base64');
  return {
    tid: visit.tid,
    keySn: account.certificates.at(-1)?.uid ?? '',
    data: JSON.stringify({ v: 1, uid: String(account.userId), operation, data }),
    result: operation === REFUSE ? 1 : 0,
    openStatus: operation,
  };
}
