// Types of the JSON texts inside responses from the cloud of General locks.

/** Admin lock, defence mode, child lock, care mode and main bolt. 1 is on, 0 is off. */
export type FeatureName = 'm_lock' | 'm_arm' | 'm_child' | 'm_care' | 'm_mainLock';

/** `s_alwaysOpen` is passage mode, in which the door stays unlocked. */
export type ShownFeature = FeatureName | 'm_powerSave' | 's_alwaysOpen';

/** One side of a lock's configuration: as requested by the app, or as reported by the lock. */
export interface LockParams extends Readonly<Partial<Record<ShownFeature, number>>> {
  /** Time of the last change in milliseconds. */
  readonly u_time?: number;
  /** 1: keep-alive is on. */
  readonly r_video?: number;
}

// `data` of an operation record, by the `type` of the record. A `result` of 0 means success.

interface ByUser {
  readonly uid?: number;
  readonly userNickname?: string;
}

/** Type 0: the door was opened. */
export interface UnlockData {
  /** One of UNLOCK_KEY_TYPE. `optType` is one of UNLOCK_KEY_OPT_TYPE. */
  readonly keyType: number;
  readonly optType: number;
  /** The user's ID on the lock. 255: opened with a temporary password. */
  readonly localUserId?: number;
  readonly localUserName?: string;
  /** ID of the user's account in the app. */
  readonly userId?: number;
  readonly userNickname?: string;

  // Only set for building keys

  /** Kind of the key, e.g. room card. */
  readonly authType?: number;
  /** Number of the key. */
  readonly masterUid?: string;
  /** The lock user to whom the key is assigned, if any. */
  readonly identityId?: number | string;
}

/** A remote unlock request timed out (type 2), failed (3) or was cancelled (4). */
export interface RemoteUnlockData {
  readonly unlockType?: number;
  readonly optUserName?: string;
  /** Reason of a failure: 0 wrong password, 1 opened at the lock in the meantime, 2 five wrong passwords. */
  readonly reason?: number;
}

/** Types 5 to 13: a user (5, 6), key (7, 8), phone number (9, 10) or password (11 to 13) was changed. */
export interface ManagementData extends ByUser {
  /** 1: changed by the lock itself. */
  readonly handlerType: number;
  // The changed user, key or phone number, and the user who has the key
  readonly target?: number;
  readonly targetName?: string;
  readonly tgtOwnerId?: number;
  readonly tgtOwnerName?: string;
  /** 446: wrong password. */
  readonly result: number;
}

/** Type 14: a setting for remote features, such as door monitoring, was changed. */
export interface RemoteSettingData {
  /** 0: at the lock, 1: in the app. */
  readonly initiatorType: number;
  /** The app user who made the change. Their name is in `userNickname` or `uidNickname`. */
  readonly uid?: number;
  readonly uidNickname?: string;
  readonly userNickname?: string;
  readonly optType?: number;
  /** The new value, e.g. "0" for off. */
  readonly setVal: string;
  readonly result: number;
}

/** Type 16: a theme operation. `optType`: one of THEME_OPERATE_RECORD_TYPE. */
export interface ThemeData extends ByUser {
  readonly optType: number;
  readonly targetUserName?: string;
  readonly targetThemeName?: string;
  readonly result: number;
}

/** Type 17: a feature was turned on or off. */
export interface FeatureData extends ByUser {
  readonly type: FeatureName;
  readonly val: number;
  /** 0: at the lock, 1: in the app. */
  readonly initiatorType?: number;
  /** 1: requested in the app, 0: executed by the lock. */
  readonly submitType?: number;
  readonly phoneModel?: string;
}

export const AuthorisationChange = {
  USER_ADDED: 0,
  USER_DELETED: 1,
  KEY_ADDED: 2,
  KEY_DELETED: 3,
  USER_RENAMED: 4,
  BUILDING_KEY_ADDED: 5,
  BUILDING_KEY_DELETED: 6,
  BUILDING_KEY_ASSIGNED: 7,
  BUILDING_KEY_REASSIGNED: 8,
} as const;

/**
 * Type 18: a user or key of the lock was changed. Types 24 to 27 each stand for one change of a building key.
 */
export interface AuthorisationData {
  /** One of `AuthorisationChange`. */
  readonly optType?: number;
  readonly userName?: string;
  readonly oldUserName?: string;
  readonly localUid?: number | string;
  /** 0 finger or finger vein, 1 password, 2 face, 3 palm, 4 card. */
  readonly keyType?: number;
  // Only set for building keys, as in `UnlockData`
  readonly authType?: number;
  readonly masterUid?: string;
}

/** Type 19: a voice message was set (`optType` 0) or deleted (1). Still pending if there is no `result`. */
export interface VoiceMessageData extends ByUser {
  readonly optType: number;
  readonly targetUserName?: string;
  readonly result?: number;
}

/**
 * Type 15: the door was monitored. Type 22: passage mode was turned on (`optType` 1) or off. Type 23: the
 * door was opened in passage mode.
 */
export interface DoorData extends ByUser {
  readonly optType?: number;
  readonly result?: number;
}
