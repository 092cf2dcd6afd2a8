import type { LockStatus } from '@orsel/generallock/lockStatus';

/** The known state of the lock. Unknown values are missing. */
export type LockState = Partial<LockStatus> & {
  /** True while this is only the state from the device list, before the lock's own status arrives. */
  readonly isPlaceholder?: boolean;
};

/** Values of `door`. `LOCKED` and `UNLOCKED` are the states of a closed door. */
export const Door = { NOT_CLOSED: 0, LOCKED: 1, UNLOCKED: 2 } as const;

/** Values of `online`. */
export const Online = { OFFLINE: 0, ONLINE: 1, ASLEEP: 2 } as const;
