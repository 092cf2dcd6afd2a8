import { BaseException } from './BaseException';

/** A back end rejected a request. The message and `data` are from its response. */
export class ApiException extends BaseException {
  override readonly name = 'ApiException';
}
