import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';

// Values of `authMode`
export const SECURED = 2;
export const OPEN = 0;

export const isSecured = ({ authMode }: LockHotspot) => authMode === SECURED;
