import { ApiException } from '@orsel/foundation/errors/ApiException';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { SocketTimeoutException } from '@orsel/foundation/errors/SocketTimeoutException';

/** No back end speaks like this. A hotel's network does, which shows its sign-in page first. */
export class ForeignAnswer extends BaseException {
  override readonly name = 'ForeignAnswer';

  constructor(what: string) {
    super(BaseException.SOCKET_ERROR, what);
  }
}

/** The platform's word for a request that got no answer. */
export const isNetworkFailure = (failure: unknown) =>
  failure instanceof TypeError && failure.message === 'Network request failed';

/** Whether no back end has refused the request: it timed out, or the network is of no use. */
export const isUnanswered = (failure: unknown) =>
  failure instanceof SocketTimeoutException ||
  failure instanceof ForeignAnswer ||
  isNetworkFailure(failure);

const passing: ReadonlySet<unknown> = new Set([
  ApiException.ERROR_SYSTEM_ERROR,
  ApiException.ERROR_SYSTEM_ERROR2,
  ApiException.ERROR_HTTP_AUTH_EXPIRE,
]);

/** The back end was in trouble, or the session has ended: the request itself may be good. */
export const isPassing = ({ code }: ApiException) =>
  passing.has(code) || (Number(code) >= 500 && Number(code) <= 599);
