import { BaseException } from '@orsel/foundation/errors/BaseException';
import { SocketTimeoutException } from '@orsel/foundation/errors/SocketTimeoutException';
import { Log_W } from '@orsel/foundation/log/Log';
import { fetchConnectivity } from '@platform/connectivity';
import { httpRequest } from '@platform/http';
import type { HttpAnswer, HttpRequest } from '@platform/http.types';
import { timeLimit } from '@platform/startTimeout';
import type { Call } from '../api/call';
import { lastOf, letArrive } from './lateAttempts';
import { isNetworkFailure, networkFailure } from './unanswered';

// All in milliseconds.
/** A slow back end gets more time with each attempt. */
const timeouts = [2000, 3000, 5000];
export const ONCE_REQUEST_TIMEOUT = 8000;
/** Waits before the next attempt when the phone had no network. */
const pauses = [2000, 3000];
/** A request that is broken off looks as if there were no network; the time-out goes first. */
const TIME_TO_TELL = 500;
/** After the request. By then its last attempt has begun, unless the phone has let no timer run. */
const LATEST = 15_000;

/** Makes one request, and breaks it off when it isn't answered in time. */
export const ask = (
  request: HttpRequest,
  timeout: number,
  message = 'timeout',
): Promise<HttpAnswer> =>
  inTime(httpRequest({ ...request, timeout: timeout + TIME_TO_TELL }), timeout, message);

/** Fails when there is no answer by then. What was asked for may be done all the same. */
export function inTime<T>(answer: Promise<T>, timeout: number, message = 'timeout'): Promise<T> {
  return new Promise((resolve, reject) => {
    const callOff = timeLimit(timeout, () => {
      reject(new SocketTimeoutException(BaseException.SOCKET_TIMEOUT_ERROR, message));
    });
    answer.then(resolve, reject).finally(callOff);
  });
}

interface Manner extends Partial<Pick<Call, 'once' | 'polled'>> {
  readonly method: Call['method'];
  /** Breaks it off when nobody wants the answer any more. Whoever gives one asks again soon: one attempt. */
  readonly signal?: AbortSignal;
}

/**
 * Repeats an ordinary request. A slow back end may still answer an earlier attempt, and the first answer
 * ends all others.
 */
export async function untilAnswered<T>(
  name: string,
  { method, once, polled, signal }: Manner,
  attempt: (end: AbortSignal) => Promise<T>,
): Promise<T> {
  const latest = Date.now() + LATEST;
  // What went out only when the phone leaves the pocket could open a door long after the press. Questions too: an
  // order may begin with one.
  const isUnwanted = () => signal?.aborted || Date.now() > latest;
  await lastOf(name);
  if (once) {
    await networkReturns();
  }
  if (isUnwanted()) {
    throw networkFailure();
  }
  const end = new AbortController();
  const breakOff = () => end.abort();
  signal?.addEventListener('abort', breakOff);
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
    const isOver = () => isAnswered || isUnwanted();
    repeat(name, once || polled || signal !== undefined, next, isOver).then(resolve, reject);
  });
  return answered.finally(() => {
    signal?.removeEventListener('abort', breakOff);
    if (isAnswered && method === 'POST' && attempts.length > 1) {
      letArrive(name, attempts, breakOff);
    } else {
      breakOff();
    }
  });
}

/** Time-outs and network failures are counted apart, three of each. */
async function repeat<T>(
  name: string,
  isSingle: boolean | undefined,
  attempt: () => Promise<T>,
  isOver: () => boolean | undefined,
): Promise<T> {
  const patience = isSingle ? [ONCE_REQUEST_TIMEOUT] : [...timeouts];
  const waits = isSingle ? [] : [...pauses];
  for (;;) {
    try {
      const timeout = patience[0] ?? ONCE_REQUEST_TIMEOUT;
      return await inTime(attempt(), timeout, 'Network request timeout');
    } catch (failure) {
      if (isOver()) {
        throw failure;
      }
      if (failure instanceof SocketTimeoutException) {
        patience.shift();
        Log_W(`${name}: no answer in time, attempts left:`, patience.length);
        if (patience.length === 0) {
          throw failure;
        }
      } else if (isNetworkFailure(failure)) {
        const wait = waits.shift();
        Log_W(`${name}: no network, next attempt in ms:`, wait);
        if (wait === undefined) {
          throw failure;
        }
        await pause(wait);
        if (isOver()) {
          throw failure;
        }
      } else {
        throw failure;
      }
    }
  }
}

/** Waits as long as other requests would. Whoever can't tell the phone's state counts as connected. */
async function networkReturns() {
  for (const wait of pauses) {
    const { isConnected } = await fetchConnectivity().catch(() => ({ isConnected: true }));
    if (isConnected) {
      return;
    }
    await pause(wait);
  }
}

const pause = (wait: number) => new Promise((resolve) => setTimeout(resolve, wait));
