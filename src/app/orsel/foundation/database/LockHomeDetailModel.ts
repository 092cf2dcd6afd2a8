/** Last known state of a lock, and its last unlock record. */
export class LockHomeDetailModel {
  lockSn?: string | null;
  /** Battery level in percent. */
  power?: number | null;
  powerUnknow?: boolean | null;
  online?: boolean | null;
  /** 0 = not closed, 1 = closed and locked, 2 = closed but not locked. */
  door?: number | null;
  /** An `UNLOCK_KEY_OPT_TYPE`. For D1 locks, the same as `lastUnlockRecord_type`. */
  lastUnlockRecord_operationType?: number | null;
  /** Maker of the phone that opened the lock. */
  lastUnlockRecord_producer?: string | null;
  /** In milliseconds. */
  lastUnlockRecord_timestamp?: number | null;
  /** An `UNLOCK_KEY_TYPE`, or for D1 locks a `D1_UNLOCK_KEY_TYPE`. */
  lastUnlockRecord_type?: number | null;
  lastUnlockRecord_userName?: string | null;
  lastUnlockRecord_currentUser?: boolean | null;
  lastUnlockRecord_userId?: string | null;
}
