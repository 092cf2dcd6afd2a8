import { BaseException } from './BaseException';

export class SocketTimeoutException extends BaseException {
  override readonly name = 'SocketTimeoutException';
}
