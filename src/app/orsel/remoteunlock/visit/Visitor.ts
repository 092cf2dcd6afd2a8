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
  REMOTE_UNLOCK_TYPE_TOLVIN: ways,
  REMOTE_UNLOCK_TYPE: d1Ways,
} = remoteOperations;

/** Somebody who has rung at a lock and waits. Each family of locks has its own way to answer them. */
export interface Visitor {
  readonly tid: string;
  /** The lock has taken a picture. Its address may be missing all the same. */
  readonly hasPicture: boolean;
  readonly imageUrl?: string;
  /** A `REMOTE_UNLOCK_CALL_STATUS`: why there is no video. */
  readonly callStatus?: number;
  /** They want to talk: with what the call begins. */
  readonly call?: PendingUnlock;
  /** `hasAnswered`: the cloud has taken this user's answer. */
  outcome(hasAnswered: boolean): Operation<VisitOutcome>;
  /** Tells whether the cloud has taken the answer; if not, somebody was faster. */
  open(password: string): Operation<boolean>;
  refuse(): Operation<boolean>;
}

/** One who wants to talk. */
export interface Caller extends Visitor {
  /** Talks to them before anything is decided. Gives the cloud's word on that: 0 unless it refuses. */
  answerCall(): Operation<number>;
}

/** Null when nobody waits there. */
export const fetchVisitor = (card: Card): Operation<Visitor | null> =>
  card.D1Lock
    ? fetchD1Visitor(card)
    : mapOutcome(tolvinLocks().getRemoteUnlockTask(card), (task) => task && visitorOf(task, card));

export const callerOf = (task: PendingUnlock, card: Card): Caller => ({
  ...visitorOf(task, card, true),
  // Only the cloud of General locks wants to know who talks.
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
    hasPicture: openType === ways.PIC,
    imageUrl,
    callStatus,
    call: openType === ways.VIDEO ? task : undefined,
    outcome: (hasAnswered) =>
      mapOutcome(tolvinLocks().checkRemoteTaskResult(task), (result) =>
        outcomeFromResult(result, { hasAnswered, account, inCall }),
      ),
    open: (password) => answer(password, answers.DEAL),
    refuse: () => answer('', answers.REFUSE),
  };
}

const codeOf = (reply: Operation<EnvelopeA | null>) =>
  mapOutcome(reply, (envelope) => envelope?.resultCode);

const isGeneral = (card: Card) => card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General;

/** Tolvin locks take an empty password for a refusal. */
async function send(
  task: PendingUnlock,
  card: Card,
  password: string,
  operation: number,
): Operation<EnvelopeA | null> {
  // On a slow network a visitor may have come before what the lock can do.
  const features = card.featuresProfile ?? (await cards().getFeaturesProfileInternal(card));
  const entry = features?.findLast(({ Code }) => Code === 'RemoteUnlock');
  return isGeneral(card)
    ? generalLocks().optNormalRemoteUnlockTask(task, password, operation, entry, card)
    : tolvinLocks().optNormalRemoteUnlockTask(task, password, card.useKeyType, entry);
}

/** The controller itself remembers which request it is about. */
const fetchD1Visitor = (card: Card): Operation<Visitor | null> =>
  mapOutcome(d1Locks().getRemoteUnlockTask(card), (task) => {
    let meant = task ?? undefined;
    const answer = (operation: number, password?: string) =>
      wasAccepted(
        mapOutcome(
          d1Locks().optRemoteUnlockTask(card, operation, password, (answered) => {
            meant = answered;
          }),
          (reply) => reply?.code,
        ),
      );
    return (
      task && {
        tid: task.tid,
        hasPicture: task.taskType === d1Ways.PIC,
        imageUrl: task.imageUrl,
        callStatus: task.callStatus,
        outcome: (hasAnswered) =>
          mapOutcome(d1Locks().checkRemoteTaskResult(card, meant), (result) =>
            outcomeFromD1Result(result, { hasAnswered }),
          ),
        open: (password) => answer(d1Answers.DEAL, password),
        refuse: () => answer(d1Answers.REFUSE),
      }
    );
  });

const wasAccepted = (reply: Operation<number | undefined>): Operation<boolean> =>
  mapOutcome(requireCode(reply), (code) => code === 0);

/** Without a code nothing was sent: the lock goes by a protocol that this app doesn't know. */
async function requireCode(reply: Operation<number | undefined>): Operation<number> {
  const { data: code, failure } = await reply;
  if (failure || code === undefined) {
    const { LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK: type } = DomainType;
    return { failure: failure ?? errorHandlerInstance._handleError(type, undefined) };
  }
  return { data: code };
}
