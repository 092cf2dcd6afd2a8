import { ApiException } from '@orsel/foundation/errors/ApiException';
import { SocketTimeoutException } from '@orsel/foundation/errors/SocketTimeoutException';

/** The platform's word for a request that could not be sent. */
export const isNetworkFailure = (failure: unknown) =>
  failure instanceof TypeError && failure.message === 'Network request failed';

/** Whether nobody has refused the request: it timed out, or there was no network. */
export const isUnanswered = (failure: unknown) =>
  failure instanceof SocketTimeoutException || isNetworkFailure(failure);

const passing: ReadonlySet<unknown> = new Set([
  ApiException.ERROR_SYSTEM_ERROR,
  ApiException.ERROR_SYSTEM_ERROR2,
  ApiException.ERROR_HTTP_AUTH_EXPIRE,
]);

/** The back end was in trouble, or the session has ended: the request itself may be good. */
export const isPassing = ({ code }: ApiException) =>
  passing.has(code) || (Number(code) >= 500 && Number(code) <= 599);
