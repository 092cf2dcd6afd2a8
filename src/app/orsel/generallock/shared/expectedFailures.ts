/** An operation ends, as can happen, in a way that has a request type of its own: screens go by it. */
export class ExpectedFailure extends Error {
  constructor(
    readonly type: number,
    /** Goes along with the failure. */
    readonly data?: unknown,
  ) {
    super(`Refused, see request type ${type}`);
  }
}

/** The lock sleeps. Screens explain what to do about it, by the version of the lock's remote settings. */
export const lockAsleepFailure = (
  type: number,
  { remoteParameterSetVersion }: { readonly remoteParameterSetVersion: number },
) => new ExpectedFailure(type, remoteParameterSetVersion);
