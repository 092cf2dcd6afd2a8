import { BaseException } from './BaseException';

/** A back end refused a request; `data` and message are its own. */
export class ApiException extends BaseException {
  override readonly name = 'ApiException';
}
