import { createCipheriv, createHash } from 'node:crypto';
import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { records } from '@orsel/foundation/constants/records';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { D1Lock } from '../../devices/d1/D1Lock';
import { d1Locks } from '../../devices/d1/d1Locks';
import { ServiceError } from '../../ServiceError';
import { picture } from '../../sample/urls';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { requireDeviceBySerial } from '../requireDeviceBySerial';
import { type Ending, type Visit, visits } from '../Visits';

const { NORMAL, PIC } = remoteOperations.REMOTE_UNLOCK_TYPE;
const { REFUSE, ANSWER } = remoteOperations.D1_REMOTE_UNLOCK_TASK_OPEN_STATUS;

// Result codes while the visitor waits.
const ANSWERING = 4;
const WAITING = 6;

/** Result codes after the visit. */
const endingCodes: Record<Ending, number> = {
  opened: 0,
  wrongPassword: 1,
  timedOut: 2,
  refused: 3,
  left: 5,
  interrupted: 5,
  replaced: 9999,
};

function encryptWithLockKey({ keys }: D1Lock, text: string): string {
  const cipher = createCipheriv(
    'aes-128-ecb',
    Buffer.from(keys?.unlockAESKey ?? '', 'base64'),
    null,
  );
  cipher.setAutoPadding(false);
  return Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]).toString('base64');
}

const digest = (text: string) => createHash('sha256').update(text).digest('hex').toUpperCase();

function requireVisit(request: CloudRequest<{ readonly tid: string }>): {
  visit: Visit;
  lock: D1Lock;
} {
  const { world, fields } = request;
  const visit = visits(world).find(fields.tid);
  const lock = d1Locks(world).get(visit?.serial ?? '');
  if (!visit || !lock) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'There is no such request');
  }
  requireDeviceBySerial(request, visit.serial);
  return { visit, lock };
}

/** The app never sends the lock's password, only a hash that the lock can verify. */
export const d1RemoteUnlock = handleCalls(d1Calls, {
  GET_REMOTE_UNLOCK_TASK(request) {
    const { world, fields } = request;
    requireDeviceBySerial(request, fields.lockSn);
    const lock = d1Locks(world).get(fields.lockSn);
    const visit = visits(world).findPending(fields.lockSn);
    if (!lock || !visit) {
      return undefined;
    }
    const hasPhoto = visit.ringType !== 'plain';
    return {
      tid: visit.tid,
      lockSn: lock.serial,
      data: encryptWithLockKey(lock, visit.rand),
      taskType: hasPhoto ? PIC : NORMAL,
      // The camera of a D1 lock is mounted sideways.
      ...(hasPhoto && { imageUrl: picture('door-visitor-turned') }),
    };
  },

  OPT_REMOTE_UNLOCK_TASK(request) {
    const { account, fields } = request;
    const { visit, lock } = requireVisit(request);
    if (visit.ending || visit.isAnsweredByOther(account)) {
      throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1');
    }
    // The user has begun to answer, but hasn't typed a password yet.
    if (fields.openStatus === ANSWER && fields.data === null) {
      visit.answeredBy = account;
      return;
    }
    const proof = Buffer.from(fields.data ?? '', 'base64').toString('utf8');
    const { uid, operation, hex: hash } = JSON.parse(proof);
    if (uid !== String(account.userId) || operation !== fields.openStatus) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The proof belongs to another answer');
    }
    const isProofOf = (password: string) =>
      hash === digest(digest(lock.serial + visit.rand + password) + uid + operation);
    if (operation === REFUSE) {
      // A refusal contains no password, only a proof that the phone knows the lock's key.
      if (!isProofOf('')) {
        throw new ServiceError('ERROR_SYSTEM_ERROR', "The lock's key is unknown");
      }
      visit.close('refused', account);
      return;
    }
    const isPasswordCorrect = isProofOf(lock.keys?.unlockPwd ?? '');
    visit.close(isPasswordCorrect ? 'opened' : 'wrongPassword', account);
    if (isPasswordCorrect) {
      lock.open({
        type: records.D1_UNLOCK_KEY_TYPE.PHONE_UNLOCK_EVENT,
        displayName: account.nickName,
      });
    }
  },

  CHECK_REMOTE_TASK_RESULT(request) {
    const { visit } = requireVisit(request);
    const pendingCode = visit.answeredBy ? ANSWERING : WAITING;
    const { nickName: userName } = visit.endedBy ?? visit.answeredBy ?? {};
    return { code: visit.ending ? endingCodes[visit.ending] : pendingCode, userName };
  },
});
