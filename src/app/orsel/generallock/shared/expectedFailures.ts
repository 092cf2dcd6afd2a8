/**
 * A failure that screens handle in a specific way, e.g. by explaining how to wake the lock. They recognize it
 * by `type`, an ID in `DomainType`.
 */
export class ExpectedFailure extends Error {
  constructor(
    readonly type: number,
    /** Additional data for the screen. */
    readonly data?: unknown,
  ) {
    super(`Refused, see request type ${type}`);
  }
}

/**
 * The lock is asleep. `data` is the version of its remote settings, because the way to wake the lock depends
 * on it.
 */
export const lockAsleepFailure = (
  type: number,
  { remoteParameterSetVersion }: { readonly remoteParameterSetVersion: number },
) => new ExpectedFailure(type, remoteParameterSetVersion);
