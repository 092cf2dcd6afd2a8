import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import type { PayloadReader } from '../protocol/PayloadReader';

/**
 * An entry of the lock's log. Its 60 bytes are: event, user, clock (7), key ID (8), key name (17), and zeros.
 * This layout is an assumption that the manufacturer hasn't confirmed.
 */
export interface LockLogRecord {
  /** One of P1_UNLOCK_KEY_TYPE. */
  unlockEventID: number;
  /** 255: temporary password. */
  userId: number;
  /**
   * The lock logs in UTC, but the app reads this as the phone's local time: 8:00 UTC becomes the timestamp of
   * 8:00 on the phone. `toShownLogs` adds the lock's UTC offset.
   */
  time: number;
  /** In reverse byte order, unlike other key IDs. */
  keyId: string;
  keyDisplayName: string;
}

/**
 * A log entry for display, with user data from the cloud. The phone shows `time` as the local time at the
 * lock.
 */
export interface ShownLogRecord extends LockLogRecord {
  /** URL of the user's picture. */
  portrait?: string;
  /** True if this is the signed-in user. */
  currentUser?: boolean;
}

export const LOG_RECORD_LENGTH = 60;

export const readLogRecord = (record: PayloadReader): LockLogRecord => ({
  unlockEventID: record.u8(),
  userId: record.u8(),
  time: record.clock(),
  keyId: hexUtils.bytes2HexString(record.readBytes(8)),
  keyDisplayName: record.name(17),
});
