import { BaseException } from './BaseException';

/** A native operation for locks, sanitizers or the key store failed. */
export class BLEException extends BaseException {
  override readonly name = 'BLEException';
}
