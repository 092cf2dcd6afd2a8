import { BaseException } from './BaseException';

/** A back end didn't respond in time. */
export class SocketTimeoutException extends BaseException {
  override readonly name = 'SocketTimeoutException';
}
