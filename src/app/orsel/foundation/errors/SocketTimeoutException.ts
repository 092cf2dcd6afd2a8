import { BaseException } from './BaseException';

/** A back end did not answer in time. */
export class SocketTimeoutException extends BaseException {
  override readonly name = 'SocketTimeoutException';
}
