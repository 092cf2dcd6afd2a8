import { errorCodes } from '@orsel/foundation/constants/errorCodes';

export type ErrorName = keyof typeof errorCodes;

/** What a back end, the key service or a native module answers when it refuses. */
export class ServiceError extends Error {
  override readonly name = 'Refusal';
  readonly code: number;

  constructor(
    readonly reason: ErrorName,
    message: string = reason,
    /** Travels with the refusal where the app reads more than its code. */
    readonly data?: unknown,
  ) {
    super(message);
    this.code = errorCodes[reason];
  }
}
