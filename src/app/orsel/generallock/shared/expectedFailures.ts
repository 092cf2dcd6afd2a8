/**
 * A failure that screens handle in a specific way, e.g. by explaining how to wake the lock. They recognize it
 * by `type`, an ID in `DomainType`.
 */
export class ExpectedFailure extends Error {
  constructor(
    readonly type: number,
    readonly data?: unknown,
  ) {
    super(`Refused, see request type ${type}`);
  }
}

/** Contains the version of the lock's remote settings, because the way to wake the lock depends on it. */
export const lockAsleepFailure = (
  type: number,
  { remoteParameterSetVersion }: { readonly remoteParameterSetVersion: number },
) => new ExpectedFailure(type, remoteParameterSetVersion);
