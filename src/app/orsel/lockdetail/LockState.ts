import type { LockStatus } from '@orsel/generallock/lockStatus';

/** The lock's status, as far as the app knows it. */
export type LockState = Partial<LockStatus> & {
  /** True until the lock's own status replaces the one from the device list. */
  readonly isPlaceholder?: boolean;
};

/** Values of `door`. */
export const Door = { NOT_CLOSED: 0, LOCKED: 1, UNLOCKED: 2 } as const;

/** Values of `online`. */
export const Online = { OFFLINE: 0, ONLINE: 1, ASLEEP: 2 } as const;
