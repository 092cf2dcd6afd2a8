import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';

export class LockError extends Error {
  readonly code: number;

  constructor(readonly reason: keyof typeof BleErrorCode) {
    super(reason);
    this.code = BleErrorCode[reason];
  }
}
