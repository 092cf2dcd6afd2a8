/** What a lock last told of itself, with its last unlock record laid out flat. */
export class LockHomeDetailModel {
  lockSn?: string | null;
  power?: number | null;
  powerUnknow?: boolean | null;
  online?: boolean | null;
  door?: number | null;
  lastUnlockRecord_operationType?: number | null;
  lastUnlockRecord_producer?: string | null;
  lastUnlockRecord_timestamp?: number | null;
  lastUnlockRecord_type?: number | null;
  lastUnlockRecord_userName?: string | null;
  lastUnlockRecord_currentUser?: boolean | null;
  /** Decimal text. */
  lastUnlockRecord_userId?: string | null;
}
