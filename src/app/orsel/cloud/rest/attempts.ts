import { BaseException } from '@orsel/foundation/errors/BaseException';
import { SocketTimeoutException } from '@orsel/foundation/errors/SocketTimeoutException';
import { Log_W } from '@orsel/foundation/log/Log';
import { isNetworkFailure } from './unanswered';

// All in milliseconds.
/** A slow back end gets more time with each attempt. */
const timeouts = [2000, 3000, 5000];
export const ONCE_REQUEST_TIMEOUT = 8000;
/** Waits before the next attempt when the phone had no network. */
const pauses = [2000, 3000];

/** Settles as the work does, or fails when that takes too long. What the work does later is lost. */
export function within<T>(timeout: number, work: Promise<T>, message = 'timeout'): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      reject(new SocketTimeoutException(BaseException.SOCKET_TIMEOUT_ERROR, message));
    }, timeout);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/**
 * Makes a request until it is answered. Time-outs and network failures are counted apart, three of
 * each, so there are at most five attempts. A request that goes `once` is not repeated after a
 * time-out, since it may have arrived; after a network failure it is, since it has not.
 */
export async function untilAnswered<T>(
  name: string,
  once: boolean,
  attempt: (timeout: number) => Promise<T>,
): Promise<T> {
  const patience = once ? [ONCE_REQUEST_TIMEOUT] : [...timeouts];
  const waits = [...pauses];
  for (;;) {
    try {
      return await attempt(patience[0] ?? ONCE_REQUEST_TIMEOUT);
    } catch (failure) {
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
        await new Promise((resolve) => setTimeout(resolve, wait));
      } else {
        throw failure;
      }
    }
  }
}
