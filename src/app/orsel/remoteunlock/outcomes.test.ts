import type { RemoteUnlockOutcome } from '@orsel/cloud/api/responses/locks';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { outcomeFromD1Result, outcomeFromResult } from './outcomes';

const {
  ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: closed,
  ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT: outOfTime,
  ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED: processed,
  ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: mistyped,
} = errorCodes;

const ROBIN = '13800000001';

const others = '远程开锁请求被其他人处理';
const runOut = '远程开锁超时';

type Seen = [result: RemoteUnlockOutcome | null, idle: string, answered: string, inCall: string];

/** What a user sees who has not answered, one who has, and one who talks to the visitor. */
test.each<Seen>([
  [{ code: 0 }, 'waiting', 'answering', 'answering'],
  [null, 'waiting', 'answering', 'answering'],
  [{ code: mistyped }, 'retryPassword', 'retryPassword', 'retryPassword'],
  [{ code: closed, closeReason: 0 }, others, 'opened', 'opened'],
  [{ code: closed, closeReason: 1 }, '远程开锁请求被其他人拒绝', 'refused', 'refused'],
  [{ code: closed, closeReason: 2 }, 'timedOut', 'timedOut', runOut],
  // The answer has arrived though its reply was lost.
  [{ code: closed, closeReason: 0, mobile: ROBIN }, 'opened', 'opened', 'opened'],
  [
    { code: closed, closeReason: 0, mobile: '13800000002', userName: 'Leo' },
    'Leo远程开锁成功',
    'Leo远程开锁成功',
    'Leo远程开锁成功',
  ],
  [{ code: closed, closeReason: 4 }, others, 'timedOut', runOut],
  [{ code: closed, closeReason: 106 }, others, 'wrongPassword', 'wrongPassword'],
  [{ code: closed, closeReason: 107 }, others, 'failed', '发生本地开锁或管理，本次视频对讲被中止'],
  [{ code: closed, closeReason: 99 }, others, 'failed', 'failed'],
  [{ code: outOfTime }, 'timedOut', 'timedOut', runOut],
  [{ code: processed }, 'waiting', 'answering', 'answering'],
  [
    { code: processed, mobile: '13800000002', userName: 'Leo' },
    'waiting',
    'answering',
    'Leo处理了远程开锁请求',
  ],
  [{ code: processed, mobile: '13800000002', userName: null }, 'waiting', 'answering', others],
  [
    { code: processed, result: '1', userName: 'Leo' },
    'Leo已拒绝远程开锁请求',
    'answering',
    'answering',
  ],
])('%j', (result, ...expected) => {
  const seen = [{}, { hasAnswered: true }, { hasAnswered: true, inCall: true }].map((asker) => {
    const { state, notice } = outcomeFromResult(result, {
      hasAnswered: false,
      account: ROBIN,
      ...asker,
    });
    return notice ?? state;
  });
  expect(seen).toEqual(expected);
});

test.each([
  [0, 'Leo远程开锁成功', 'opened'],
  [1, 'Leo远程开锁失败', 'failed'],
  [3, 'Leo已拒绝远程开锁请求', 'refused'],
  [4, '远程开锁请求被Leo处理', 'answering'],
  [5, 'timedOut', 'timedOut'],
  [6, 'waiting', 'waiting'],
  [9999, 'replaced', 'replaced'],
])('D1: %d', (code, ...expected) => {
  const seen = [false, true].map((hasAnswered) => {
    const { state, notice } = outcomeFromD1Result({ code, userName: 'Leo' }, { hasAnswered });
    return notice ?? state;
  });
  expect(seen).toEqual(expected);
});
