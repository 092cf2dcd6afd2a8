import type { D1RemoteUnlockOutcome } from '@orsel/cloud/api/responses/d1';
import type { RemoteUnlockOutcome } from '@orsel/cloud/api/responses/locks';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';

/** How it stands with somebody who has rung at a door and asks to be let in. */
export type VisitState =
  /** Nobody has answered yet. */
  | 'waiting'
  /** This user has, and the lock has not said yet what came of it. */
  | 'answering'
  /** The password was wrong, and may be typed again. */
  | 'retryPassword'
  | VisitEnding;

export type VisitEnding =
  | 'opened'
  | 'refused'
  | 'wrongPassword'
  | 'failed'
  | 'timedOut'
  /** By the lock. */
  | 'cancelled'
  /** Somebody stands at the lock itself and has opened it, or manages it. */
  | 'interrupted'
  /** Another member of the family sees to it. */
  | 'answeredByOther'
  /** They have rung again: a newer request stands in place of this one. */
  | 'replaced';

export interface VisitOutcome {
  readonly state: VisitState;
  /**
   * For the home screen, while that of the visitor closes: it was not this user's doing, and there is
   * nothing left to do.
   */
  readonly notice?: string;
}

/** Whoever asks what became of a request. */
export interface OutcomeContext {
  /** The cloud has taken this user's answer, so that what comes of the request is their doing. */
  readonly hasAnswered: boolean;
  /** Their phone number. */
  readonly account?: string;
  /** They talk to the visitor. Such a screen has nothing more to show once time has run out. */
  readonly inCall?: boolean;
}

const pendingStates: ReadonlySet<VisitState> = new Set(['waiting', 'answering', 'retryPassword']);

export const isVisitOver = (state: VisitState): boolean => !pendingStates.has(state);

const tooLate = (inCall?: boolean): VisitOutcome =>
  inCall ? { state: 'timedOut', notice: '远程开锁超时' } : { state: 'timedOut' };

/** Another member of the family has been quicker. */
export const TAKEN_BY_OTHER_TEXT = '远程开锁请求被其他人处理';

const taken = (news?: string | null): VisitOutcome => ({
  state: 'answeredByOther',
  notice: news || TAKEN_BY_OTHER_TEXT,
});

const takenInCall = (name?: string | null) => taken(name && `${name}处理了远程开锁请求`);

type AnswerResult = 'opened' | 'refused' | 'wrongPassword' | 'failed';

const resultTexts: Readonly<Record<AnswerResult, string>> = {
  opened: '远程开锁成功',
  refused: '已拒绝远程开锁请求',
  wrongPassword: '远程开锁失败',
  failed: '远程开锁失败',
};

/** `name`: of the member of the family whose doing it was, if known. */
function doneByOther(state: AnswerResult, name?: string | null): VisitOutcome {
  if (name) {
    return { state, notice: name + resultTexts[state] };
  }
  return state === 'refused' ? { state, notice: '远程开锁请求被其他人拒绝' } : taken();
}

/** The cloud may know better whose doing it was: an answer arrives though its reply is lost. */
const isOwn = (
  { mobile }: RemoteUnlockOutcome,
  { hasAnswered, account }: OutcomeContext,
): boolean => (mobile ? mobile === account : hasAnswered);

/** For Tolvin and General locks. No result says nothing about the door, and so changes nothing. */
export function outcomeFromResult(
  result: RemoteUnlockOutcome | null,
  context: OutcomeContext,
): VisitOutcome {
  const { hasAnswered, inCall } = context;
  const goesOn: VisitOutcome = { state: hasAnswered ? 'answering' : 'waiting' };
  switch (result?.code) {
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED:
      return closed(result, context);
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT:
      return tooLate(inCall);
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED:
      if (isOwn(result, context)) {
        return goesOn;
      }
      if (result.result === '1') {
        return doneByOther('refused', result.userName);
      }
      return inCall ? takenInCall(result.userName) : goesOn;
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK:
      return { state: 'retryPassword' };
    default:
      return goesOn;
  }
}

const closings: Readonly<Record<number, AnswerResult | undefined>> = {
  0: 'opened',
  1: 'refused',
  106: 'wrongPassword',
};

function closed(result: RemoteUnlockOutcome, context: OutcomeContext): VisitOutcome {
  const { closeReason = -1, userName } = result;
  const { inCall } = context;
  const answerResult = closings[closeReason];
  if (closeReason === 2 || (closeReason === 4 && isOwn(result, context))) {
    return tooLate(inCall);
  }
  if (closeReason === 3) {
    return { state: 'cancelled', notice: '门锁已取消远程开锁请求' };
  }
  if (closeReason === 107 && inCall) {
    return { state: 'interrupted', notice: '发生本地开锁或管理，本次视频对讲被中止' };
  }
  if (isOwn(result, context)) {
    return { state: answerResult ?? 'failed' };
  }
  if (answerResult) {
    return doneByOther(answerResult, userName);
  }
  return closeReason === 4 && inCall ? takenInCall(userName) : taken();
}

/** `code` of what the cloud of D1 locks says. */
const d1States: Readonly<Record<number, VisitState | undefined>> = {
  2: 'timedOut',
  5: 'timedOut',
  6: 'waiting',
  9999: 'replaced',
};
const d1Results: Readonly<Record<number, AnswerResult | undefined>> = {
  0: 'opened',
  1: 'failed',
  3: 'refused',
};
const D1_ANSWERED = 4;

/** For D1 locks, whose cloud has a result of every request that is not over. */
export function outcomeFromD1Result(
  result: D1RemoteUnlockOutcome | null | undefined,
  { hasAnswered }: OutcomeContext,
): VisitOutcome {
  const { code = -1, userName } = result ?? {};
  if (code === D1_ANSWERED) {
    return hasAnswered
      ? { state: 'answering' }
      : taken(userName && `远程开锁请求被${userName}处理`);
  }
  const answerResult = d1Results[code];
  return answerResult && !hasAnswered
    ? doneByOther(answerResult, userName)
    : { state: answerResult ?? d1States[code] ?? 'failed' };
}
