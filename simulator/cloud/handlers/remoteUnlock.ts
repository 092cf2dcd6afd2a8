/*
 * Lets users answer a visitor at the door from the app. The app lists pending visits as tasks,
 * sends an answer, and polls for the result; all of these work on the same `Visit` object, found
 * by `tid`. Signed, unsigned and encrypted answers are first turned into plain text and then go
 * through one check, which closes the visit and may open the door. General locks take a separate
 * path.
 */
import { orselLockCalls } from '@orsel/cloud/api/orselLockCalls';
import type { RemoteUnlockOutcome } from '@orsel/cloud/api/responses/locks';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { asGeneralLock } from '../../devices/general/generalLocks';
import { openDoor } from '../../devices/lock/openDoor';
import { decrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { ServiceError } from '../../ServiceError';
import { lockModels } from '../../sample/lockModels';
import { remoteUnlockTask } from '../../sample/visitors';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { answerVisit } from '../locks/answerVisit';
import { requireLock } from '../locks/lockUsers';
import { parseLockMessage, verifyPhoneSignature } from '../phoneSignature';
import { type Ending, type Visit, visits } from '../Visits';

const taskClosed = errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED;

/** An opened door also has an error code, but with `closeReason` 0. */
const outcomes: Record<Ending, RemoteUnlockOutcome> = {
  opened: { code: taskClosed, closeReason: 0, result: '0' },
  refused: { code: taskClosed, closeReason: 1, result: '1' },
  left: { code: taskClosed, closeReason: 3 },
  replaced: { code: taskClosed, closeReason: 3 },
  wrongPassword: { code: taskClosed, closeReason: 106 },
  interrupted: { code: taskClosed, closeReason: 107 },
  timedOut: { code: errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT },
};

const answeredByOther = {
  code: errorCodes.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED,
  result: '0',
};

type AnswerRequest = CloudRequest<{ readonly tid: string; readonly keySn: string }>;

/**
 * Finds the visit that an answer is for, or reports why it can't be answered: unknown and ended
 * visits count as closed, while one that another user has answered counts as processed.
 */
function requirePendingVisit({ world, account, fields }: AnswerRequest): Visit {
  const visit = visits(world).find(fields.tid);
  if (!visit || visit.ending) {
    throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED');
  }
  if (visit.isAnsweredByOther(account)) {
    throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED');
  }
  return visit;
}

/** Handles a user's answer as the lock would. `result`: 0 to open, 1 to refuse. */
function applyAnswer(request: AnswerRequest, text: Buffer, result: number) {
  const { world, account, fields } = request;
  const visit = requirePendingVisit(request);
  const lock = requireLock(request, visit.serial);
  const fieldOrder = ['dealer', 'tid', 'caller', 'code', 'pwd', 'result', 'rand'] as const;
  // `code` and `pwd` are split off because the comparison below covers only the fields with a
  // known value.
  const { code, pwd, ...answer } = parseLockMessage(text, ...fieldOrder);
  // `dealer` identifies the user: by phone number on locks that are added by QR code, by key on all others.
  const usesPhoneNumber =
    lockModels.find(({ model }) => model === lock.model)?.addMethod === 'TLScanQR';
  // Country code 86 and number 123 give `86-123`.
  const dealer = usesPhoneNumber ? `${account.countryCode}-${account.phoneNumber}` : fields.keySn;
  const expected = { dealer, tid: visit.tid, caller: visit.serial, result, rand: visit.rand };
  // Comparing as JSON also compares order and type. `expected` must keep the order of `fieldOrder`
  // without `code` and `pwd`, and a `result` of "0" would not equal 0.
  if (JSON.stringify(answer) !== JSON.stringify(expected)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The answer is for another request');
  }
  // A refusal needs no password, so it ends before the password check.
  if (result !== 0) {
    visit.close('refused', account);
    return;
  }
  // The answer carries the MD5 hash of the admin password rather than the password itself.
  const isPasswordCorrect = pwd === md5Hex(lock.adminPassword ?? '');
  // The visit is closed before the door opens, with the account that gave the answer.
  visit.close(isPasswordCorrect ? 'opened' : 'wrongPassword', account);
  if (isPasswordCorrect) {
    // User 0, because the answer doesn't contain the user's ID on the lock.
    openDoor(lock, 'REMOTE_UNLOCK_EVENT', 0);
  }
  const title = `The ${lock.model} lock ${isPasswordCorrect ? 'opens' : 'stays closed'} for the visitor`;
  world.events.add({ kind: 'world', title });
}

/** Remote unlocking of Tolvin and General locks. */
export const remoteUnlock = handleCalls(orselLockCalls, {
  // Gives one task for each lock with a pending visit. Locks without one, visits answered by
  // another user and D1 locks yield an empty list, which `flatMap` drops.
  GET_REMOTE_UNLOCK_TASK: ({ world, account }) =>
    account.cardRows().flatMap(({ sn = '', deviceId = '', nickname = '', architectureType }) => {
      const visit = visits(world).findPending(sn);
      if (!visit || visit.isAnsweredByOther(account) || architectureType === 'D1') {
        return [];
      }
      // The app finds General locks by `deviceId`, all others by serial.
      const lock = { sn, deviceId: architectureType === 'General' ? deviceId : '', nickname };
      const { ringType, tid, rand, time: ringTime, imageUrl } = visit;
      const task = remoteUnlockTask({ lock, ringType, tid, rand, time: ringTime });
      // Only video calls carry a picture and a voice token; the visit's `tid` serves as the token.
      return [ringType === 'video' ? { ...task, imageUrl, voiceNetToken: tid } : task];
    }),

  // Reports the state of a visit to a polling app. A wrong password comes first, then the ending,
  // then an answer by another user; otherwise code 0 means still pending. For a refused visit, the
  // app gets `closeReason` 1 and `result` '1' with the name and number of the user who ended it.
  CHECK_REMOTE_TASK_RESULT({ world, account, fields }) {
    const visit = visits(world).find(fields.tid);
    if (!visit) {
      throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED');
    }
    // Reports each wrong password only once.
    if (visit.hasWrongPassword) {
      // Clearing the flag lets the next poll see the actual state of the visit.
      visit.hasWrongPassword = false;
      return { code: errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK };
    }
    const by = visit.endedBy ?? visit.answeredBy;
    const pendingOutcome = visit.isAnsweredByOther(account) ? answeredByOther : { code: 0 };
    const outcome = visit.ending ? outcomes[visit.ending] : pendingOutcome;
    return { ...outcome, userName: by?.nickName, mobile: by?.phoneNumber };
  },

  // The signature is checked over the decoded bytes, before their content is read. The text itself
  // must also contain result 0, since it is compared with the expected answer.
  OPT_REMOTE_UNLOCK_TASK(request) {
    const { keySn, sign, data } = request.fields;
    const text = Buffer.from(data, 'base64');
    verifyPhoneSignature(request, keySn, text, sign);
    applyAnswer(request, text, 0);
  },

  OPT_CANCEL_REMOTE_UNLOCK_TASK(request) {
    // Unlike the other answers, this one isn't signed.
    applyAnswer(request, Buffer.from(request.fields.data, 'base64'), 1);
  },

  /** For General locks, and Tolvin locks with their own key pair. */
  OPT_REMOTE_UNLOCK_TASK_VKM(request) {
    // The visit is needed first, because the request names no lock and only the visit knows its
    // serial.
    const visit = requirePendingVisit(request);
    const generalLock = asGeneralLock(requireLock(request, visit.serial));
    if (generalLock) {
      answerVisit(request, generalLock, visit);
      return;
    }
    const { keySn, sign, data, result } = request.fields;
    // The phone signs the encrypted bytes, so the signature is checked before decryption. The
    // `result` field must then match the one inside the text: sending 0 with an encrypted 1 is
    // rejected.
    verifyPhoneSignature(request, keySn, Buffer.from(data, 'base64'), sign);
    applyAnswer(request, decrypt(data, lockKey(request.world, visit.serial)), result);
  },
});
