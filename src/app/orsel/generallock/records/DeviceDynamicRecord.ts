import type { RecordMediaRow } from '@orsel/cloud/api/responses/generalLock';
import type { StringKey, ValuesFor } from '@orsel/i18n/Texts';

/** `recordType`: the three lists of what happened at a lock. */
export const RecordType = { OPERATE: 1, CAPTURE: 2, ALARM: 3 } as const;

/** How the lists tell what happened. */
export interface RecordSummary {
  readonly title: string;
  /** Who or what did it; often empty. */
  readonly name: string;
  /** A `GENERAL_DEVICE_DYNAMIC_ICON_TYPE`. */
  readonly iconType?: number;
}

/** A key of the building that opened a BJ6 lock, and that belongs to none of the lock's users. */
export interface AuthKeyInfo {
  readonly masterUid: string | undefined;
  readonly authType: number;
  /** Somebody is being made its user. */
  readonly isBinding: boolean;
}

/** What opened the door. */
export interface UnlockSummary extends RecordSummary {
  readonly type: number;
  readonly keyType: number;
  readonly optType: number;
  readonly authKeyInfo?: AuthKeyInfo;
}

type OfUnlock = Partial<Omit<UnlockSummary, keyof RecordSummary>>;

/** One row of the lists. */
export interface DeviceDynamicRecord extends RecordSummary, OfUnlock, Readonly<RecordMediaRow> {
  readonly recordType: number;
  /** In whole seconds. */
  readonly time: number;
  /** The cloud's; none for an alarm that came with a notification. */
  readonly id?: number;
  /** By it the lists tell the rows apart. */
  readonly md5Value: string;

  // Of rows that can have pictures
  readonly deviceId?: string;
  readonly ctime?: number;

  // Of alarms
  readonly alarmType?: number;
  readonly subtype?: number;
  readonly detectStatus?: number;
}

type RecordText = Extract<StringKey, `lockDynamicPage.${string}`>;

/** A text for records that has no gaps to fill. */
export type PlainTextKey = {
  [Key in RecordText]: ValuesFor<Key> extends [] ? Key : never;
}[RecordText];
