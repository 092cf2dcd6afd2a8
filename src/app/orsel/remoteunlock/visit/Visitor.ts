import type { EnvelopeA } from '@orsel/cloud/api/envelopes';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { errorHandlerInstance } from '@orsel/foundation/errors/ErrorHandler';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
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
  /** Resolves to false if another user has answered first. */
  openDoor(password: string): Operation<boolean>;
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
    ? fetchD1Visitor(card)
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
  const answer = (password: string, operation: number) =>
    wasAccepted(codeOf(send(task, card, password, operation)));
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
    openDoor: (password) => answer(password, answers.DEAL),
    refuse: () => answer('', answers.REFUSE),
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
): Operation<EnvelopeA | null> {
  // On a slow network, the visitor's request may arrive before the lock's profile.
  const features = card.featuresProfile ?? (await cards().getFeaturesProfileInternal(card));
  const feature = features?.findLast(({ Code }) => Code === 'RemoteUnlock');
  return isGeneral(card)
    ? generalLocks().optNormalRemoteUnlockTask(task, password, operation, feature, card)
    : tolvinLocks().optNormalRemoteUnlockTask(task, password, card.useKeyType, feature);
}

/**
 * When a visitor at a D1 lock rings again, a new request replaces the pending one. `openDoor` and `refuse`
 * answer the newest request, and `currentTask` stores it for `fetchOutcome`.
 */
const fetchD1Visitor = (card: Card): Operation<Visitor | null> =>
  mapOutcome(d1Locks().getRemoteUnlockTask(card), (task) => {
    let currentTask = task ?? undefined;
    const answer = (operation: number, password?: string) =>
      wasAccepted(
        mapOutcome(
          d1Locks().optRemoteUnlockTask(card, operation, password, (newestTask) => {
            currentTask = newestTask;
          }),
          (response) => response?.code,
        ),
      );
    return (
      task && {
        tid: task.tid,
        hasPicture: task.taskType === d1TaskTypes.PIC,
        imageUrl: task.imageUrl,
        callStatus: task.callStatus,
        fetchOutcome: (hasAnswered) =>
          mapOutcome(d1Locks().checkRemoteTaskResult(card, currentTask), (result) =>
            outcomeFromD1Result(result, { hasAnswered }),
          ),
        openDoor: (password) => answer(d1Answers.DEAL, password),
        refuse: () => answer(d1Answers.REFUSE),
      }
    );
  });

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
