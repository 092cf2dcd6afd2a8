import { errorCodes } from '@orsel/foundation/constants/errorCodes';

export type ErrorName = keyof typeof errorCodes;

/** Error response of a back end, the key service or a native module. */
export class ServiceError extends Error {
  override readonly name = 'ServiceError';
  readonly code: number;

  constructor(
    readonly reason: ErrorName,
    message: string = reason,
    readonly data?: unknown,
  ) {
    super(message);
    this.code = errorCodes[reason];
  }
}
