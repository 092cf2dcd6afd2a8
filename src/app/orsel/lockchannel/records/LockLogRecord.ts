import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import type { PayloadReader } from '../protocol/PayloadReader';

/**
 * An entry of the lock's own log. In 60 bytes: event, user, clock (7), key id (8), name of the key
 * (17), and zeros. The order and the lengths are the app's own choice, as no document tells them: the maker has to
 * confirm them.
 */
export interface LockLogRecord {
  /** One of P1_UNLOCK_KEY_TYPE. */
  unlockEventID: number;
  /** 255 for a temporary password. */
  userId: number;
  /** The lock keeps its log in UTC; this is when the phone's clock shows the same time of day. */
  time: number;
  /** In the order of the bytes, unlike the id of a key elsewhere: its kind is in the last digits. */
  keyId: string;
  keyDisplayName: string;
}

/** The same as the screens list it: by the lock's own clock, with what the cloud knows of the user. */
export interface ShownLogRecord extends LockLogRecord {
  portrait?: string;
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
