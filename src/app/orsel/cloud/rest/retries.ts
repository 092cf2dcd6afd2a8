import { BaseException } from '@orsel/foundation/errors/BaseException';
import { SocketTimeoutException } from '@orsel/foundation/errors/SocketTimeoutException';
import { Log_W } from '@orsel/foundation/log/Log';
import { fetchConnectivity } from '@platform/connectivity';
import { httpRequest } from '@platform/http';
import type { HttpRequest, HttpResponse } from '@platform/http.types';
import { startTimeout } from '@platform/startTimeout';
import type { Call } from '../api/call';
import { keepLateAttempts, waitForLateAttempts } from './lateAttempts';
import { isNetworkFailure, networkFailure } from './unanswered';

// All in milliseconds.
/** A slow back end gets more time with each attempt. */
const ATTEMPT_TIMEOUTS_MS = [2000, 3000, 5000];
export const SINGLE_ATTEMPT_TIMEOUT_MS = 8000;
/** Waits before the next attempt when the phone had no network. */
const RETRY_DELAYS_MS = [2000, 3000];
/** A request that is broken off looks as if there were no network; the time-out goes first. */
const ABORT_DELAY_MS = 500;
/** After the request. By then its last attempt has begun, unless the phone has let no timer run. */
const MAX_REQUEST_AGE_MS = 15_000;

/** Makes one request, and breaks it off when it isn't answered in time. */
export const requestOnce = (
  request: HttpRequest,
  timeout: number,
  message = 'timeout',
): Promise<HttpResponse> =>
  withTimeout(httpRequest({ ...request, timeout: timeout + ABORT_DELAY_MS }), timeout, message);

/** Fails when there is no answer by then. What was asked for may be done all the same. */
export function withTimeout<T>(
  answer: Promise<T>,
  timeout: number,
  message = 'timeout',
): Promise<T> {
  return new Promise((resolve, reject) => {
    const cancelTimeout = startTimeout(timeout, () => {
      reject(new SocketTimeoutException(BaseException.SOCKET_TIMEOUT_ERROR, message));
    });
    answer.then(resolve, reject).finally(cancelTimeout);
  });
}

interface RetryOptions extends Partial<Pick<Call, 'noRetry' | 'polled'>> {
  readonly method: Call['method'];
  /** Breaks it off when nobody wants the answer any more. Whoever gives one asks again soon: one attempt. */
  readonly signal?: AbortSignal;
}

/**
 * Repeats an ordinary request. A slow back end may still answer an earlier attempt, and the first answer
 * ends all others.
 */
export async function requestWithRetries<T>(
  name: string,
  { method, noRetry, polled, signal }: RetryOptions,
  attempt: (end: AbortSignal) => Promise<T>,
): Promise<T> {
  const latest = Date.now() + MAX_REQUEST_AGE_MS;
  // What went out only when the phone leaves the pocket could open a door long after the press. Questions too: an
  // order may begin with one.
  const isExpired = () => signal?.aborted || Date.now() > latest;
  await waitForLateAttempts(name);
  if (noRetry) {
    await waitForNetwork();
  }
  if (isExpired()) {
    throw networkFailure();
  }
  const end = new AbortController();
  const abort = () => end.abort();
  signal?.addEventListener('abort', abort);
  const attempts: Promise<T>[] = [];
  let isAnswered = false;
  const answered = new Promise<T>((resolve, reject) => {
    const next = () => {
      const answer = attempt(end.signal);
      attempts.push(answer);
      // A failure counts only in its time.
      answer.then(
        (value) => {
          isAnswered = true;
          resolve(value);
        },
        () => undefined,
      );
      return answer;
    };
    const isOver = () => isAnswered || isExpired();
    retry(name, noRetry || polled || signal !== undefined, next, isOver).then(resolve, reject);
  });
  return answered.finally(() => {
    signal?.removeEventListener('abort', abort);
    if (isAnswered && method === 'POST' && attempts.length > 1) {
      keepLateAttempts(name, attempts, abort);
    } else {
      abort();
    }
  });
}

/** Time-outs and network failures are counted apart, three of each. */
async function retry<T>(
  name: string,
  isSingle: boolean | undefined,
  attempt: () => Promise<T>,
  isOver: () => boolean | undefined,
): Promise<T> {
  const timeouts = isSingle ? [SINGLE_ATTEMPT_TIMEOUT_MS] : [...ATTEMPT_TIMEOUTS_MS];
  const delays = isSingle ? [] : [...RETRY_DELAYS_MS];
  for (;;) {
    try {
      const timeout = timeouts[0] ?? SINGLE_ATTEMPT_TIMEOUT_MS;
      return await withTimeout(attempt(), timeout, 'Network request timeout');
    } catch (error) {
      if (isOver()) {
        throw error;
      }
      if (error instanceof SocketTimeoutException) {
        timeouts.shift();
        Log_W(`${name}: no answer in time, attempts left:`, timeouts.length);
        if (timeouts.length === 0) {
          throw error;
        }
      } else if (isNetworkFailure(error)) {
        const wait = delays.shift();
        Log_W(`${name}: no network, next attempt in ms:`, wait);
        if (wait === undefined) {
          throw error;
        }
        await delay(wait);
        if (isOver()) {
          throw error;
        }
      } else {
        throw error;
      }
    }
  }
}

/** Waits as long as other requests would. Whoever can't tell the phone's state counts as connected. */
async function waitForNetwork() {
  for (const wait of RETRY_DELAYS_MS) {
    const { isConnected } = await fetchConnectivity().catch(() => ({ isConnected: true }));
    if (isConnected) {
      return;
    }
    await delay(wait);
  }
}

const delay = (wait: number) => new Promise((resolve) => setTimeout(resolve, wait));
