import { isTransient, isUnanswered } from '@orsel/cloud/rest/unanswered';
import { ApiException } from '@orsel/foundation/errors/ApiException';

/** An answer without a success status has that status as its code, whoever on the way gave it. */
const isStatus = ({ code }: ApiException) => Number(code) <= 599;

/** The lock does not want what it was sent; sending it again would not help. */
export const isRejectedByLock = (failure: unknown) =>
  failure instanceof ApiException && !isTransient(failure) && !isStatus(failure);

/** The same request may do better in a moment, without the user. */
export const isRetryable = (failure: unknown) =>
  isUnanswered(failure) ||
  (failure instanceof ApiException &&
    isTransient(failure) &&
    failure.code !== ApiException.ERROR_HTTP_AUTH_EXPIRE);
