import { BaseException } from '../errors/BaseException';

/** The messaging channel failed. */
export class IOTException extends BaseException {
  override readonly name = 'IOTException';
}
