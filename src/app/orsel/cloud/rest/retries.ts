import { BaseException } from '@orsel/foundation/errors/BaseException';
import { SocketTimeoutException } from '@orsel/foundation/errors/SocketTimeoutException';
import { Log_W } from '@orsel/foundation/log/Log';
import { fetchConnectivity } from '@platform/connectivity';
import { httpRequest } from '@platform/http';
import type { HttpRequest, HttpResponse } from '@platform/http.types';
import { startTimeout } from '@platform/startTimeout';
import type { Call } from '../api/call';
import { keepLateAttempts, waitForLateAttempts } from './lateAttempts';
import { isNetworkFailure, networkFailure } from './requestFailures';

/** Slow back ends get more time with each attempt. */
const ATTEMPT_TIMEOUTS_MS = [2000, 3000, 5000];
export const SINGLE_ATTEMPT_TIMEOUT_MS = 8000;
/** Delays between the attempts after a network error. */
const RETRY_DELAYS_MS = [2000, 3000];
/**
 * Time between the timeout and the abort of the HTTP request. An earlier abort would look like a network
 * error.
 */
const ABORT_DELAY_MS = 500;
/** A request sends no further attempt after this time, for the reason given in `requestWithRetries`. */
const MAX_REQUEST_AGE_MS = 15_000;

/** Sends a request without retries, and aborts it after the timeout. */
export const requestOnce = (
  request: HttpRequest,
  timeoutMs: number,
  message = 'timeout',
): Promise<HttpResponse> =>
  withTimeout(httpRequest({ ...request, timeout: timeoutMs + ABORT_DELAY_MS }), timeoutMs, message);

/** Rejects after the timeout. The request may still take effect. */
export function withTimeout<T>(
  promise: Promise<T>,
  timeoutMs: number,
  message = 'timeout',
): Promise<T> {
  return new Promise((resolve, reject) => {
    const cancelTimeout = startTimeout(timeoutMs, () => {
      reject(new SocketTimeoutException(BaseException.SOCKET_TIMEOUT_ERROR, message));
    });
    promise.then(resolve, reject).finally(cancelTimeout);
  });
}

interface RetryOptions extends Partial<Pick<Call, 'noRetry' | 'polled'>> {
  readonly method: Call['method'];
  /** Aborts the request. Disables retries, because callers with a signal repeat the request themselves. */
  readonly signal?: AbortSignal;
}

/**
 * Sends a request with retries. Earlier attempts continue after their timeout, and the first response wins.
 */
export async function requestWithRetries<T>(
  name: string,
  { method, noRetry, polled, signal }: RetryOptions,
  attempt: (attemptSignal: AbortSignal) => Promise<T>,
): Promise<T> {
  const deadline = Date.now() + MAX_REQUEST_AGE_MS;
  // Timers pause while the app is in the background. Without this check, a retry could open a door long after
  // the user pressed the button.
  const isExpired = () => signal?.aborted || Date.now() > deadline;
  await waitForLateAttempts(name);
  if (noRetry) {
    await waitForNetwork();
  }
  if (isExpired()) {
    throw networkFailure();
  }
  const controller = new AbortController();
  const abort = () => controller.abort();
  signal?.addEventListener('abort', abort);
  const attempts: Promise<T>[] = [];
  let isAnswered = false;
  const response = new Promise<T>((resolve, reject) => {
    const startAttempt = () => {
      const attemptResponse = attempt(controller.signal);
      attempts.push(attemptResponse);
      // `retry` handles errors. Those that come after an attempt's timeout are ignored.
      attemptResponse.then(
        (value) => {
          isAnswered = true;
          resolve(value);
        },
        () => undefined,
      );
      return attemptResponse;
    };
    const isOver = () => isAnswered || isExpired();
    retry(name, noRetry || polled || signal !== undefined, startAttempt, isOver).then(
      resolve,
      reject,
    );
  });
  return response.finally(() => {
    signal?.removeEventListener('abort', abort);
    if (isAnswered && method === 'POST' && attempts.length > 1) {
      keepLateAttempts(name, attempts, abort);
    } else {
      abort();
    }
  });
}

/** Gives up after three timeouts or three network errors, or after the first error if `isSingleAttempt`. */
async function retry<T>(
  name: string,
  isSingleAttempt: boolean | undefined,
  attempt: () => Promise<T>,
  isOver: () => boolean | undefined,
): Promise<T> {
  const timeouts = isSingleAttempt ? [SINGLE_ATTEMPT_TIMEOUT_MS] : [...ATTEMPT_TIMEOUTS_MS];
  const delays = isSingleAttempt ? [] : [...RETRY_DELAYS_MS];
  for (;;) {
    try {
      const timeoutMs = timeouts[0] ?? SINGLE_ATTEMPT_TIMEOUT_MS;
      return await withTimeout(attempt(), timeoutMs, 'Network request timeout');
    } catch (error) {
      if (isOver()) {
        throw error;
      }
      if (error instanceof SocketTimeoutException) {
        timeouts.shift();
        Log_W(`${name}: timeout, attempts left:`, timeouts.length);
        if (timeouts.length === 0) {
          throw error;
        }
      } else if (isNetworkFailure(error)) {
        const delayMs = delays.shift();
        Log_W(`${name}: no network, next attempt in ms:`, delayMs);
        if (delayMs === undefined) {
          throw error;
        }
        await delay(delayMs);
        if (isOver()) {
          throw error;
        }
      } else {
        throw error;
      }
    }
  }
}

/** Waits up to 5 s for a connection, for requests that must not be retried. */
async function waitForNetwork() {
  for (const delayMs of RETRY_DELAYS_MS) {
    const { isConnected } = await fetchConnectivity().catch(() => ({ isConnected: true }));
    if (isConnected) {
      return;
    }
    await delay(delayMs);
  }
}

const delay = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
