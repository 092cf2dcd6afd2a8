import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';

export const SECURED = 2;
export const OPEN = 0;

/** Whether it needs a password. */
export const isSecured = ({ authMode }: LockHotspot) => authMode === SECURED;
