import { createDecipheriv } from 'node:crypto';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { openRemotely } from '../../devices/general/atDoor';
import type { GeneralLock } from '../../devices/general/GeneralLock';
import { ServiceError } from '../../ServiceError';
import type { CloudRequest } from '../CloudRequest';
import { verifyUserSignature } from '../userSignature';
import type { Visit } from '../Visits';

const { DEAL, ANSWER, REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;

interface Answer {
  readonly keySn: string;
  readonly sign: string;
  readonly data: string;
  readonly result: number;
  readonly openStatus?: number;
}

/** The answer's cipher text: only the lock and this user can read it. */
function decryptAnswer(cipher: string, secret: Buffer): Buffer {
  const decipher = createDecipheriv('aes-128-ecb', secret.subarray(0, 16), null);
  return Buffer.concat([decipher.update(cipher, 'base64'), decipher.final()]);
}

/** What stands before the password in an answer. */
export function buildAnswerHeader(
  visit: Visit,
  serial: string,
  userId: number,
  operation: number,
): Buffer {
  const id = Buffer.alloc(8);
  id.writeBigUInt64LE(BigInt(userId));
  return Buffer.concat([
    Buffer.of(1),
    Buffer.from(serial, 'hex').reverse(),
    Buffer.from(visit.rand, 'hex'),
    id,
    Buffer.of(operation),
  ]);
}

/** A General lock does what one of its users says, if the password is right. */
export function answerVisit(request: CloudRequest<Answer>, generalLock: GeneralLock, visit: Visit) {
  const { account, fields } = request;
  verifyUserSignature(request, fields.sign, [fields.data]);
  if (!account.certificates.some(({ uid }) => uid === fields.keySn)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `The account has no phone ${fields.keySn}`);
  }
  const { v, uid, operation, data } = JSON.parse(fields.data);
  const phone = generalLock.people.getPhone(account);
  const message = decryptAnswer(data, phone.secret);
  const head = buildAnswerHeader(visit, generalLock.lock.serial, account.userId, operation);
  const isWhole = v === 1 && Number(uid) === account.userId && operation === fields.openStatus;
  if (!isWhole || !message.subarray(0, head.length).equals(head)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The answer is for another request');
  }
  if ((fields.result === 1) !== (operation === REFUSE)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The result is that of another answer');
  }
  switch (operation) {
    case ANSWER:
      visit.answeredBy = account;
      return;
    case REFUSE:
      visit.close('refused', account);
      return;
    case DEAL: {
      const typed = message.subarray(head.length).toString('hex');
      if (typed === (generalLock.people.getPasswordHash(phone.user) ?? '')) {
        visit.close('opened', account);
        openRemotely(generalLock, phone);
      } else if (visit.way === 'video') {
        // The call goes on, and the user may try again.
        visit.hasWrongPassword = true;
      } else {
        visit.close('wrongPassword', account);
      }
      return;
    }
    default:
      throw new ServiceError('ERROR_SYSTEM_ERROR', `${operation} is no answer`);
  }
}
