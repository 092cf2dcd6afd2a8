import type { D1RemoteUnlockOutcome } from '@orsel/cloud/api/responses/d1';
import type { RemoteUnlockOutcome } from '@orsel/cloud/api/responses/locks';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';

/** State of a visitor's request to open the door. */
export type VisitState =
  /** This user hasn't answered yet. */
  | 'waiting'
  /** This user has answered, and the lock hasn't reported the result yet. */
  | 'answering'
  /** The password was wrong and can be entered again. */
  | 'retryPassword'
  | VisitEnding;

export type VisitEnding =
  | 'opened'
  | 'refused'
  | 'wrongPassword'
  | 'failed'
  | 'timedOut'
  /** Cancelled by the lock, for example because the visitor has rung again. */
  | 'cancelled'
  /** The lock was opened or managed on site. */
  | 'interrupted'
  | 'answeredByOther'
  /** The visitor at a D1 lock has rung again. A new request replaces this one. */
  | 'replaced';

/** State of a visit, as reported by the cloud. The visit may still be going on. */
export interface VisitOutcome {
  readonly state: VisitState;
  /** Message for the home screen. If set, the visitor's screen closes instead of showing the state. */
  readonly homeMessage?: string;
}

/** How the signed-in user is involved in the request. */
export interface OutcomeContext {
  /** True if the cloud has accepted this user's answer. */
  readonly hasAnswered: boolean;
  /** The user's phone number. */
  readonly account?: string;
  /** True on the screen of a video call, even before the user takes the call. */
  readonly inCall?: boolean;
}

const pendingStates: ReadonlySet<VisitState> = new Set(['waiting', 'answering', 'retryPassword']);

export const isVisitOver = (state: VisitState): boolean => !pendingStates.has(state);

const timedOut = (inCall?: boolean): VisitOutcome =>
  inCall ? { state: 'timedOut', homeMessage: '远程开锁超时' } : { state: 'timedOut' };

export const ANSWERED_BY_OTHER_TEXT = '远程开锁请求被其他人处理';

const answeredByOther = (message?: string | null): VisitOutcome => ({
  state: 'answeredByOther',
  homeMessage: message || ANSWERED_BY_OTHER_TEXT,
});

const answeredByOtherInCall = (name?: string | null) =>
  answeredByOther(name && `${name}处理了远程开锁请求`);

type AnswerResult = 'opened' | 'refused' | 'wrongPassword' | 'failed';

const resultTexts: Readonly<Record<AnswerResult, string>> = {
  opened: '远程开锁成功',
  refused: '已拒绝远程开锁请求',
  wrongPassword: '远程开锁失败',
  failed: '远程开锁失败',
};

function resultOfOtherUser(state: AnswerResult, name?: string | null): VisitOutcome {
  if (name) {
    return { state, homeMessage: name + resultTexts[state] };
  }
  return state === 'refused'
    ? { state, homeMessage: '远程开锁请求被其他人拒绝' }
    : answeredByOther();
}

/** Prefers the phone number from the cloud: `hasAnswered` is wrong if the response to an answer was lost. */
const isOwnAnswer = (
  { mobile }: RemoteUnlockOutcome,
  { hasAnswered, account }: OutcomeContext,
): boolean => (mobile ? mobile === account : hasAnswered);

/** Converts a result from the cloud of Tolvin or General locks. */
export function outcomeFromResult(
  result: RemoteUnlockOutcome | null,
  context: OutcomeContext,
): VisitOutcome {
  const { hasAnswered, inCall } = context;
  const pending: VisitOutcome = { state: hasAnswered ? 'answering' : 'waiting' };
  switch (result?.code) {
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED:
      return outcomeOfClosedTask(result, context);
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT:
      return timedOut(inCall);
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED:
      if (isOwnAnswer(result, context)) {
        return pending;
      }
      if (result.result === '1') {
        return resultOfOtherUser('refused', result.userName);
      }
      // Without a call, the screen waits for the result of the other user's answer.
      return inCall ? answeredByOtherInCall(result.userName) : pending;
    case errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK:
      return { state: 'retryPassword' };
    default:
      return pending;
  }
}

const closeReasonResults: Readonly<Record<number, AnswerResult | undefined>> = {
  0: 'opened',
  1: 'refused',
  106: 'wrongPassword',
};

/**
 * `closeReason`: 2 = timed out, 3 = cancelled by the lock, 4 = timed out after a user had answered, 107 =
 * opened or managed on site.
 */
function outcomeOfClosedTask(result: RemoteUnlockOutcome, context: OutcomeContext): VisitOutcome {
  const { closeReason = -1, userName } = result;
  const { inCall } = context;
  const answerResult = closeReasonResults[closeReason];
  if (closeReason === 2 || (closeReason === 4 && isOwnAnswer(result, context))) {
    return timedOut(inCall);
  }
  if (closeReason === 3) {
    return { state: 'cancelled', homeMessage: '门锁已取消远程开锁请求' };
  }
  if (closeReason === 107 && inCall) {
    return { state: 'interrupted', homeMessage: '发生本地开锁或管理，本次视频对讲被中止' };
  }
  if (isOwnAnswer(result, context)) {
    return { state: answerResult ?? 'failed' };
  }
  if (answerResult) {
    return resultOfOtherUser(answerResult, userName);
  }
  return closeReason === 4 && inCall ? answeredByOtherInCall(userName) : answeredByOther();
}

/** States and results by `D1RemoteUnlockOutcome.code`. */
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

/**
 * Converts a result from the cloud of D1 locks. Pending requests also have a result (code 6), so a missing
 * result means failure.
 */
export function outcomeFromD1Result(
  result: D1RemoteUnlockOutcome | null | undefined,
  { hasAnswered }: OutcomeContext,
): VisitOutcome {
  const { code = -1, userName } = result ?? {};
  if (code === D1_ANSWERED) {
    return hasAnswered
      ? { state: 'answering' }
      : answeredByOther(userName && `远程开锁请求被${userName}处理`);
  }
  const answerResult = d1Results[code];
  return answerResult && !hasAnswered
    ? resultOfOtherUser(answerResult, userName)
    : { state: answerResult ?? d1States[code] ?? 'failed' };
}
