import type { LockStatus } from '@orsel/generallock/lockStatus';

/** What the screen knows of the lock at the moment; what nobody has told is missing. */
export type LockState = Partial<LockStatus>;

/** The values of `door`. */
export const Door = { NOT_CLOSED: 0, LOCKED: 1, UNLOCKED: 2 } as const;

/** The values of `online`. */
export const Online = { OFFLINE: 0, ONLINE: 1, ASLEEP: 2 } as const;
