/** An operation ends, as can happen, in a way that has a request type of its own: screens go by it. */
export class KnownRefusal extends Error {
  constructor(readonly type: number) {
    super(`Refused, see request type ${type}`);
  }
}

/**
 * The lock sleeps. That counts as an answer, not as a failure: the screens explain what to do about it,
 * by the version of the lock's remote settings.
 */
export class KeepAliveRefusal extends KnownRefusal {
  constructor(
    type: number,
    readonly version: number,
  ) {
    super(type);
  }
}
