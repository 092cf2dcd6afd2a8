import type { RemoteUnlockOutcome } from '@orsel/cloud/api/responses/locks';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { outcomeFromD1Result, outcomeFromResult } from './outcomes';

const {
  ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: taskClosed,
  ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT: taskTimedOut,
  ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED: alreadyProcessed,
  ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: wrongPassword,
} = errorCodes;

const ROBIN = '13800000001';

const answeredByOtherText = '远程开锁请求被其他人处理';
const timeoutText = '远程开锁超时';

type OutcomeCase = [
  result: RemoteUnlockOutcome | null,
  beforeAnswer: string,
  afterAnswer: string,
  afterAnswerInCall: string,
];

/**
 * The last three columns are the expected state or message before this user has answered, after the answer,
 * and after the answer in a video call. A result without `mobile` is about this user's answer, if there is
 * one. `RemoteUnlockOutcome` explains `closeReason`.
 */
test.each<OutcomeCase>([
  [{ code: 0 }, 'waiting', 'answering', 'answering'],
  [null, 'waiting', 'answering', 'answering'],
  [{ code: wrongPassword }, 'retryPassword', 'retryPassword', 'retryPassword'],
  [{ code: taskClosed, closeReason: 0 }, answeredByOtherText, 'opened', 'opened'],
  [{ code: taskClosed, closeReason: 1 }, '远程开锁请求被其他人拒绝', 'refused', 'refused'],
  [{ code: taskClosed, closeReason: 2 }, 'timedOut', 'timedOut', timeoutText],
  // The phone number shows that the answer was this user's, even if the response to it was lost.
  [{ code: taskClosed, closeReason: 0, mobile: ROBIN }, 'opened', 'opened', 'opened'],
  [
    { code: taskClosed, closeReason: 0, mobile: '13800000002', userName: 'Leo' },
    'Leo远程开锁成功',
    'Leo远程开锁成功',
    'Leo远程开锁成功',
  ],
  [{ code: taskClosed, closeReason: 4 }, answeredByOtherText, 'timedOut', timeoutText],
  [{ code: taskClosed, closeReason: 106 }, answeredByOtherText, 'wrongPassword', 'wrongPassword'],
  [
    { code: taskClosed, closeReason: 107 },
    answeredByOtherText,
    'failed',
    '发生本地开锁或管理，本次视频对讲被中止',
  ],
  [{ code: taskClosed, closeReason: 99 }, answeredByOtherText, 'failed', 'failed'],
  [{ code: taskTimedOut }, 'timedOut', 'timedOut', timeoutText],
  // A user has answered, but the lock hasn't reported the result yet. `result` '1' means refused.
  [{ code: alreadyProcessed }, 'waiting', 'answering', 'answering'],
  [
    { code: alreadyProcessed, mobile: '13800000002', userName: 'Leo' },
    'waiting',
    'answering',
    'Leo处理了远程开锁请求',
  ],
  [
    { code: alreadyProcessed, mobile: '13800000002', userName: null },
    'waiting',
    'answering',
    answeredByOtherText,
  ],
  [
    { code: alreadyProcessed, result: '1', userName: 'Leo' },
    'Leo已拒绝远程开锁请求',
    'answering',
    'answering',
  ],
])('derives the outcome from the result %j', (result, ...expected) => {
  const actual = [{}, { hasAnswered: true }, { hasAnswered: true, inCall: true }].map((context) => {
    const { state, homeMessage } = outcomeFromResult(result, {
      hasAnswered: false,
      account: ROBIN,
      ...context,
    });
    return homeMessage ?? state;
  });
  expect(actual).toEqual(expected);
});

/**
 * The last two columns are the expected state or message before and after this user has answered.
 * `D1RemoteUnlockOutcome` explains the codes.
 */
test.each([
  [0, 'Leo远程开锁成功', 'opened'],
  [1, 'Leo远程开锁失败', 'failed'],
  [3, 'Leo已拒绝远程开锁请求', 'refused'],
  [4, '远程开锁请求被Leo处理', 'answering'],
  [5, 'timedOut', 'timedOut'],
  [6, 'waiting', 'waiting'],
  [9999, 'replaced', 'replaced'],
])('derives the outcome from the D1 result code %d', (code, ...expected) => {
  const actual = [false, true].map((hasAnswered) => {
    const { state, homeMessage } = outcomeFromD1Result({ code, userName: 'Leo' }, { hasAnswered });
    return homeMessage ?? state;
  });
  expect(actual).toEqual(expected);
});
