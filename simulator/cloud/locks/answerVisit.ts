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
  /** Serial number of the phone's key, which is also the ID of its certificate. */
  readonly keySn: string;
  readonly sign: string;
  readonly data: string;
  /** 1 to refuse, otherwise 0. */
  readonly result: number;
  /** The user's decision, a `REMOTE_UNLOCK_TASK_OPEN_STATUS`. `data` contains it too, as `operation`. */
  readonly openStatus?: number;
}

function decryptAnswer(cipher: string, secret: Buffer): Buffer {
  const decipher = createDecipheriv('aes-128-ecb', secret.subarray(0, 16), null);
  return Buffer.concat([decipher.update(cipher, 'base64'), decipher.final()]);
}

/**
 * The part of an answer before the password: the version (1), and values that make the answer valid only for
 * this visit and user.
 */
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

export function answerVisit(request: CloudRequest<Answer>, generalLock: GeneralLock, visit: Visit) {
  const { account, fields } = request;
  verifyUserSignature(request, fields.sign, [fields.data]);
  if (!account.certificates.some(({ uid: certificateId }) => certificateId === fields.keySn)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `The account has no phone ${fields.keySn}`);
  }
  const { v, uid, operation, data } = JSON.parse(fields.data);
  const phone = generalLock.people.findOrAddPhone(account);
  const message = decryptAnswer(data, phone.secret);
  const header = buildAnswerHeader(visit, generalLock.lock.serial, account.userId, operation);
  const isConsistent = v === 1 && Number(uid) === account.userId && operation === fields.openStatus;
  if (!isConsistent || !message.subarray(0, header.length).equals(header)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The answer is for another request');
  }
  if ((fields.result === 1) !== (operation === REFUSE)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The result belongs to another answer');
  }
  switch (operation) {
    case ANSWER:
      visit.answeredBy = account;
      return;
    case REFUSE:
      visit.close('refused', account);
      return;
    // The user wants to open the door.
    case DEAL: {
      const passwordHash = message.subarray(header.length).toString('hex');
      // If the user has no password on the lock, the answer contains none either.
      if (passwordHash === (generalLock.people.getPasswordHash(phone.user) ?? '')) {
        visit.close('opened', account);
        openRemotely(generalLock, phone);
      } else if (visit.ringType === 'video') {
        // The call continues, so that the user can try again.
        visit.hasWrongPassword = true;
      } else {
        visit.close('wrongPassword', account);
      }
      return;
    }
    default:
      throw new ServiceError('ERROR_SYSTEM_ERROR', `${operation} isn't a valid answer`);
  }
}
