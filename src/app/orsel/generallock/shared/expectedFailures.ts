/** A failure with its own request type, by which screens handle it. */
export class ExpectedFailure extends Error {
  constructor(
    readonly type: number,
    /** Additional data for the screen. */
    readonly data?: unknown,
  ) {
    super(`Refused, see request type ${type}`);
  }
}

/** The lock is asleep. Screens explain how to wake it, depending on the version of its remote settings. */
export const lockAsleepFailure = (
  type: number,
  { remoteParameterSetVersion }: { readonly remoteParameterSetVersion: number },
) => new ExpectedFailure(type, remoteParameterSetVersion);
