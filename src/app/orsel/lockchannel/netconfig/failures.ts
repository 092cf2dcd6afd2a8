import { isTransient, isUnanswered } from '@orsel/cloud/rest/requestFailures';
import { ApiException } from '@orsel/foundation/errors/ApiException';

/** True for HTTP errors, whose code is the HTTP status. They may come from a proxy instead of the lock. */
const isHttpError = ({ code }: ApiException) => Number(code) <= 599;

/** True if the lock has rejected the request, so that a retry wouldn't help. */
export const isRejectedByLock = (failure: unknown) =>
  failure instanceof ApiException && !isTransient(failure) && !isHttpError(failure);

/**
 * True if an automatic retry may succeed. An expired session is transient too, but the user has to sign in
 * again first.
 */
export const isRetryable = (failure: unknown) =>
  isUnanswered(failure) ||
  (failure instanceof ApiException &&
    isTransient(failure) &&
    failure.code !== ApiException.ERROR_HTTP_AUTH_EXPIRE);
