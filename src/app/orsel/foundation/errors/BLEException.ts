import { BaseException } from './BaseException';

/** A native lock-channel, key-store or sanitizer operation failed. */
export class BLEException extends BaseException {
  override readonly name = 'BLEException';
}
