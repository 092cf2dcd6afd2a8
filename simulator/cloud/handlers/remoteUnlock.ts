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
import { requireLock } from '../locks/people';
import { parseLockMessage, verifyPhoneSignature } from '../phoneSignature';
import { type Ending, type Visit, visits } from '../Visits';

const closed = errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED;

const outcomes: Record<Ending, RemoteUnlockOutcome> = {
  opened: { code: closed, closeReason: 0, result: '0' },
  refused: { code: closed, closeReason: 1, result: '1' },
  left: { code: closed, closeReason: 3 },
  replaced: { code: closed, closeReason: 3 },
  wrongPassword: { code: closed, closeReason: 106 },
  interrupted: { code: closed, closeReason: 107 },
  timedOut: { code: errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT },
};

const taken = { code: errorCodes.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED, result: '0' };

type Answer = CloudRequest<{ readonly tid: string; readonly keySn: string }>;

function waitingVisit({ world, account, fields }: Answer): Visit {
  const visit = visits(world).find(fields.tid);
  if (!visit || visit.ending) {
    throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED');
  }
  if (visit.isAnsweredByOther(account)) {
    throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED');
  }
  return visit;
}

/** The lock reads the answer and does what it says, if the password is its own. */
function applyAnswer(request: Answer, text: Buffer, result: number) {
  const { world, account, fields } = request;
  const visit = waitingVisit(request);
  const lock = requireLock(request, visit.serial);
  const order = ['dealer', 'tid', 'caller', 'code', 'pwd', 'result', 'rand'] as const;
  const { code, pwd, ...answer } = parseLockMessage(text, ...order);
  // Locks that are bound by a code on them know the account, the others the phone's key.
  const byAccount = lockModels.find(({ model }) => model === lock.model)?.addMethod === 'TLScanQR';
  const dealer = byAccount ? `${account.countryCode}-${account.phoneNumber}` : fields.keySn;
  const expected = { dealer, tid: visit.tid, caller: visit.serial, result, rand: visit.rand };
  if (JSON.stringify(answer) !== JSON.stringify(expected)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The answer is for another request');
  }
  if (result !== 0) {
    visit.close('refused', account);
    return;
  }
  const opens = pwd === md5Hex(lock.adminPassword ?? '');
  visit.close(opens ? 'opened' : 'wrongPassword', account);
  if (opens) {
    openDoor(lock, 'REMOTE_UNLOCK_EVENT', 0);
  }
  const title = `The ${lock.model} lock ${opens ? 'opens' : 'stays closed'} for the visitor`;
  world.events.add({ kind: 'world', title });
}

/** Opening locks from afar over the main back end. */
export const remoteUnlock = handleCalls(orselLockCalls, {
  GET_REMOTE_UNLOCK_TASK: ({ world, account }) =>
    account.cardRows().flatMap(({ sn = '', deviceId = '', nickname = '', architectureType }) => {
      const visit = visits(world).findPending(sn);
      if (!visit || visit.isAnsweredByOther(account) || architectureType === 'D1') {
        return [];
      }
      // Only General locks go by their device id.
      const lock = { sn, deviceId: architectureType === 'General' ? deviceId : '', nickname };
      const { way, tid, rand, time: now, imageUrl } = visit;
      const task = remoteUnlockTask({ lock, way, tid, rand, now });
      return [way === 'video' ? { ...task, imageUrl, voiceNetToken: tid } : task];
    }),

  CHECK_REMOTE_TASK_RESULT({ world, account, fields }) {
    const visit = visits(world).find(fields.tid);
    if (!visit) {
      throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED');
    }
    if (visit.hasWrongPassword) {
      visit.hasWrongPassword = false;
      return { code: errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK };
    }
    const by = visit.endedBy ?? visit.answeredBy;
    const open = visit.isAnsweredByOther(account) ? taken : { code: 0 };
    const outcome = visit.ending ? outcomes[visit.ending] : open;
    return { ...outcome, userName: by?.nickName, mobile: by?.phoneNumber };
  },

  OPT_REMOTE_UNLOCK_TASK(request) {
    const { keySn, sign, data } = request.fields;
    const text = Buffer.from(data, 'base64');
    verifyPhoneSignature(request, keySn, text, sign);
    applyAnswer(request, text, 0);
  },

  OPT_CANCEL_REMOTE_UNLOCK_TASK(request) {
    applyAnswer(request, Buffer.from(request.fields.data, 'base64'), 1);
  },

  OPT_REMOTE_UNLOCK_TASK_VKM(request) {
    const visit = waitingVisit(request);
    const generalLock = asGeneralLock(requireLock(request, visit.serial));
    if (generalLock) {
      answerVisit(request, generalLock, visit);
      return;
    }
    const { keySn, sign, data, result } = request.fields;
    verifyPhoneSignature(request, keySn, Buffer.from(data, 'base64'), sign);
    applyAnswer(request, decrypt(data, lockKey(request.world, visit.serial)), result);
  },
});
