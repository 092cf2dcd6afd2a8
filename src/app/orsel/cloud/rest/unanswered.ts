import { ApiException } from '@orsel/foundation/errors/ApiException';
import { BaseException } from '@orsel/foundation/errors/BaseException';

/** No back end speaks like this. A hotel's network does, which shows its sign-in page first. */
export class ForeignAnswer extends BaseException {
  override readonly name = 'ForeignAnswer';

  constructor(what: string) {
    super(BaseException.SOCKET_ERROR, what);
  }
}

/** The platform's word for a request that got no answer. */
const NO_ANSWER = 'Network request failed';
export const networkFailure = () => new TypeError(NO_ANSWER);
export const isNetworkFailure = (failure: unknown) =>
  failure instanceof TypeError && failure.message === NO_ANSWER;

const { SOCKET_ERROR, SOCKET_TIMEOUT_ERROR } = BaseException;

/**
 * Whether no back end has refused the request: it timed out, or the network is of no use. Also of an operation's
 * failure.
 */
export const isUnanswered = (failure: unknown) =>
  isNetworkFailure(failure) ||
  (failure instanceof BaseException &&
    (failure.code === SOCKET_TIMEOUT_ERROR || failure.code === SOCKET_ERROR));

const transientCodes: ReadonlySet<unknown> = new Set([
  ApiException.ERROR_SYSTEM_ERROR,
  ApiException.ERROR_SYSTEM_ERROR2,
  ApiException.ERROR_HTTP_AUTH_EXPIRE,
]);

/** The back end was in trouble, or the session has ended: the request itself may be good. */
export const isTransient = ({ code }: ApiException) =>
  transientCodes.has(code) || (Number(code) >= 500 && Number(code) <= 599);
