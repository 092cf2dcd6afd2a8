import type { EnvelopeA } from '@orsel/cloud/api/envelopes';
import type { D1RemoteUnlockTask } from '@orsel/cloud/api/responses/d1';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { errorHandlerInstance } from '@orsel/foundation/errors/ErrorHandler';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { PendingUnlock } from '@orsel/lockfamilies/tolvin/remoteUnlock';
import { outcomeFromD1Result, outcomeFromResult, type VisitOutcome } from '../outcomes';

type Card = CardDeviceInfoModel;

const {
  REMOTE_UNLOCK_TASK_OPEN_STATUS: answers,
  D1_REMOTE_UNLOCK_TASK_OPEN_STATUS: d1Answers,
  REMOTE_UNLOCK_TYPE_TOLVIN: openTypes,
  REMOTE_UNLOCK_TYPE: d1TaskTypes,
} = remoteOperations;

type IsStillWanted = (isNextRing: boolean) => boolean;

/** A visitor who waits at a lock. Hides the differences between the lock families. */
export interface Visitor {
  /** ID of the visit. */
  readonly tid: string;
  /** True if the lock has taken a picture. `imageUrl` may still be missing. */
  readonly hasPicture: boolean;
  readonly imageUrl?: string;
  /** A `REMOTE_UNLOCK_CALL_STATUS`: the reason why there is no video. */
  readonly callStatus?: number;
  /** Set if the visitor wants a video call. */
  readonly call?: PendingUnlock;
  /** `hasAnswered`: true if the cloud has accepted this user's answer. */
  fetchOutcome(hasAnswered: boolean): Operation<VisitOutcome>;
  /**
   * Resolves to false if another user has answered first. `isStillWanted` is called just before the password
   * is sent, and can return false to keep the door closed. `isNextRing`: at a D1 lock, the visitor or somebody
   * else has rung again, and this ring would be answered.
   */
  openDoor(password: string, isStillWanted: IsStillWanted): Operation<boolean>;
  refuse(): Operation<boolean>;
}

/** A visitor who wants a video call. */
export interface Caller extends Visitor {
  /**
   * Takes the call, before the user decides about the door. Resolves to the cloud's result code: 0 for
   * success.
   */
  answerCall(): Operation<number>;
}

/** Resolves to null if no visitor is waiting. General locks use the same request as Tolvin locks. */
export const fetchVisitor = (card: Card): Operation<Visitor | null> =>
  card.D1Lock
    ? mapOutcome(d1Locks().getRemoteUnlockTask(card), (task) => task && d1VisitorOf(task, card))
    : mapOutcome(tolvinLocks().getRemoteUnlockTask(card), (task) => task && visitorOf(task, card));

export const callerOf = (task: PendingUnlock, card: Card): Caller => ({
  ...visitorOf(task, card, true),
  // Only the cloud of General locks has to know that a user has taken the call.
  answerCall: async () =>
    isGeneral(card) ? requireCode(codeOf(send(task, card, '', answers.ANSWER))) : { data: 0 },
});

function visitorOf(task: PendingUnlock, card: Card, inCall = false): Visitor {
  const { tid, openType, imageUrl, callStatus } = task;
  const account = Config.getInstance().getAccount();
  const answer = (password: string, operation: number, beforeSending?: () => void) =>
    wasAccepted(codeOf(send(task, card, password, operation, beforeSending)));
  return {
    tid,
    hasPicture: openType === openTypes.PIC,
    imageUrl,
    callStatus,
    call: openType === openTypes.VIDEO ? task : undefined,
    fetchOutcome: (hasAnswered) =>
      mapOutcome(tolvinLocks().checkRemoteTaskResult(task), (result) =>
        outcomeFromResult(result, { hasAnswered, account, inCall }),
      ),
    openDoor(password, isStillWanted) {
      const check = createCheck(isStillWanted);
      return answer(password, answers.DEAL, () => check(false));
    },
    refuse: () => answer('', answers.REFUSE),
  };
}

/**
 * Time for the requests before a password is sent. A D1 lock needs two, which take up to 10 s each on a bad
 * network. Only a suspended app takes longer.
 */
const MAX_PREPARATION_MS = 25_000;

/** Returns a function that returns false once the app was suspended for too long or the user has signed out. */
export function startTimeLimit(): () => boolean {
  const deadline = Date.now() + MAX_PREPARATION_MS;
  const signInId = currentSignInId();
  return () => Date.now() <= deadline && currentSignInId() === signInId;
}

/** Returns a function that throws if the door must stay closed by now. */
function createCheck(isStillWanted: IsStillWanted): (isNextRing: boolean) => void {
  const isInTime = startTimeLimit();
  return (isNextRing) => {
    if (!isInTime() || !isStillWanted(isNextRing)) {
      throw new Error('The user no longer expects that the door opens');
    }
  };
}

const codeOf = (response: Operation<EnvelopeA | null>) =>
  mapOutcome(response, (envelope) => envelope?.resultCode);

const isGeneral = (card: Card) => card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General;

/** Tolvin locks don't receive `operation`. For them, an empty password means a refusal. */
async function send(
  task: PendingUnlock,
  card: Card,
  password: string,
  operation: number,
  beforeSending?: () => void,
): Operation<EnvelopeA | null> {
  // On a slow network, the visitor's request may arrive before the lock's profile.
  const features = card.featuresProfile ?? (await cards().getFeaturesProfileInternal(card));
  const feature = features?.findLast(({ Code }) => Code === 'RemoteUnlock');
  return isGeneral(card)
    ? generalLocks().optNormalRemoteUnlockTask(
        task,
        password,
        operation,
        feature,
        card,
        beforeSending,
      )
    : tolvinLocks().optNormalRemoteUnlockTask(
        task,
        password,
        card.useKeyType,
        feature,
        beforeSending,
      );
}

function d1VisitorOf(task: D1RemoteUnlockTask, card: Card): Visitor {
  // Answers the newest request, which replaces this one when the visitor rings again.
  const answer = (operation: number, password = '', beforeSending = (_isNextRing: boolean) => {}) =>
    wasAccepted(
      mapOutcome(
        d1Locks().optRemoteUnlockTask(card, operation, password, ({ tid }) =>
          beforeSending(tid !== task.tid),
        ),
        (response) => response?.code,
      ),
    );
  return {
    tid: task.tid,
    hasPicture: task.taskType === d1TaskTypes.PIC,
    imageUrl: task.imageUrl,
    callStatus: task.callStatus,
    fetchOutcome: (hasAnswered) =>
      mapOutcome(d1Locks().checkRemoteTaskResult(card, task), (result) =>
        outcomeFromD1Result(result, { hasAnswered }),
      ),
    openDoor: (password, isStillWanted) =>
      answer(d1Answers.DEAL, password, createCheck(isStillWanted)),
    refuse: () => answer(d1Answers.REFUSE),
  };
}

const wasAccepted = (response: Operation<number | undefined>): Operation<boolean> =>
  mapOutcome(requireCode(response), (code) => code === 0);

/** Returns a failure if there is no code: the app doesn't know the lock's protocol and has sent nothing. */
async function requireCode(response: Operation<number | undefined>): Operation<number> {
  const { data: code, failure } = await response;
  if (failure || code === undefined) {
    const { LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK: type } = DomainType;
    return { failure: failure ?? errorHandlerInstance._handleError(type, undefined) };
  }
  return { data: code };
}
