import { ApiException } from '@orsel/foundation/errors/ApiException';
import { BaseException } from '@orsel/foundation/errors/BaseException';

/** A response that isn't from our back ends, e.g. the login page of a hotel's Wi-Fi. */
export class InvalidResponse extends BaseException {
  override readonly name = 'InvalidResponse';

  constructor(message: string) {
    super(BaseException.SOCKET_ERROR, message);
  }
}

/** React Native's message for a request without a response. */
const NETWORK_ERROR_MESSAGE = 'Network request failed';
export const networkFailure = () => new TypeError(NETWORK_ERROR_MESSAGE);
export const isNetworkFailure = (failure: unknown) =>
  failure instanceof TypeError && failure.message === NETWORK_ERROR_MESSAGE;

const { SOCKET_ERROR, SOCKET_TIMEOUT_ERROR } = BaseException;

/** True if none of our back ends has responded: after a timeout, a network error or an `InvalidResponse`. */
export const isUnanswered = (failure: unknown) =>
  isNetworkFailure(failure) ||
  (failure instanceof BaseException &&
    (failure.code === SOCKET_TIMEOUT_ERROR || failure.code === SOCKET_ERROR));

const transientCodes: ReadonlySet<unknown> = new Set([
  ApiException.ERROR_SYSTEM_ERROR,
  ApiException.ERROR_SYSTEM_ERROR2,
  ApiException.ERROR_HTTP_AUTH_EXPIRE,
]);

/**
 * True if the same request may succeed later: the back end had an internal error, or the session has expired.
 */
export const isTransient = ({ code }: ApiException) =>
  transientCodes.has(code) || (Number(code) >= 500 && Number(code) <= 599);
