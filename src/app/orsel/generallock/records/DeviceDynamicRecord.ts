import type { RecordMediaRow } from '@orsel/cloud/api/responses/generalLock';
import type { StringKey, ValuesFor } from '@orsel/i18n/Texts';

export const RecordType = { OPERATE: 1, CAPTURE: 2, ALARM: 3 } as const;

export interface RecordSummary {
  readonly title: string;
  /**
   * The user or device that caused the event, if known. For alarms and pictures, this is the text of the
   * record, and `title` is empty.
   */
  readonly name: string;
  /** One of GENERAL_DEVICE_DYNAMIC_ICON_TYPE. */
  readonly iconType?: number;
}

/** A building key that opened a BJ6 lock, but isn't assigned to any lock user. */
export interface AuthKeyInfo {
  /** Number of the key. */
  readonly masterUid: string | undefined;
  /** Kind of the key, e.g. room card. */
  readonly authType: number;
  /** True while the key is being assigned to a lock user. */
  readonly isBinding: boolean;
}

/** `type` is 0 for all unlock records. `optType`: how the key was used, e.g. under duress. */
export interface UnlockSummary extends RecordSummary {
  readonly type: number;
  readonly keyType: number;
  readonly optType: number;
  readonly authKeyInfo?: AuthKeyInfo;
}

type UnlockFields = Partial<Omit<UnlockSummary, keyof RecordSummary>>;

/** An event at the lock or its door, as a row of a list. */
export interface DeviceDynamicRecord extends RecordSummary, UnlockFields, Readonly<RecordMediaRow> {
  readonly recordType: number;
  /** Unix time in whole seconds. */
  readonly time: number;
  /** ID in the cloud. Undefined for an alarm that arrived as a notification. */
  readonly id?: number;
  /** Hash that identifies the row in lists. */
  readonly md5Value: string;

  // Only set if the row can have pictures. `ctime`: creation time, which the cloud needs to find the record.
  readonly deviceId?: string;
  readonly ctime?: number;

  // Only set for alarms
  readonly alarmType?: number;
  readonly subtype?: number;
  /** `RETROACTIVE_UPLOAD` if the lock was offline during the alarm and reported it later. */
  readonly detectStatus?: number;
}

type RecordText = Extract<StringKey, `lockDynamicPage.${string}`>;

/** Keys of the record texts without placeholders. */
export type RecordTextKey = {
  [Key in RecordText]: ValuesFor<Key> extends [] ? Key : never;
}[RecordText];
