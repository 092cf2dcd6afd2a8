// What travels as JSON text inside the General-lock cloud's answers. The rows around it are those of
// the call tables (cloud/api/answers/generalLock).

/** What a lock can be switched to, from the app or at the lock; 1 on, 0 off. */
export type FeatureName = 'm_lock' | 'm_arm' | 'm_child' | 'm_care' | 'm_mainLock';

/** The switches that a lock's screen shows. */
export type ShownFeature = FeatureName | 'm_powerSave' | 's_alwaysOpen';

/** One side of a lock's parameter configuration. */
export interface LockParams extends Readonly<Partial<Record<ShownFeature, number>>> {
  /** When this side last changed, in ms. */
  readonly u_time?: number;
  /** 1: the lock keeps itself reachable. */
  readonly r_video?: number;
}

// `data` of an operation record, by the record's `type`. A `result` of 0 is success.

interface ByUser {
  readonly uid?: number;
  /** Of the app user who did it. */
  readonly userNickname?: string;
}

/** 0: the door was opened. */
export interface UnlockData {
  /** An `UNLOCK_KEY_TYPE`, and an `UNLOCK_KEY_OPT_TYPE`. */
  readonly keyType: number;
  readonly optType: number;
  /** The number on the lock; 255 = opened with a temporary password. */
  readonly localUserId?: number;
  readonly localUserName?: string;
  readonly userId?: number;
  readonly userNickname?: string;

  // BJ6 locks: a key of the building, and the lock user to whom it is bound, if any
  readonly authType?: number;
  readonly masterUid?: string;
  readonly identityId?: number | string;
}

/** 2 timed out, 3 failed, 4 cancelled: a request to open from afar. */
export interface RemoteUnlockData {
  readonly unlockType?: number;
  readonly optUserName?: string;
  /** Of a failure: 0 wrong password, 1 opened at the lock meanwhile, 2 wrong five times. */
  readonly reason?: number;
}

/** 5 to 13: a user (5, 6), a key (7, 8), a phone number (9, 10) or a password (11 to 13) was changed. */
export interface ManagementData extends ByUser {
  /** 1 = the lock itself did it. */
  readonly handlerType: number;
  readonly target?: number;
  readonly targetName?: string;
  readonly tgtOwnerId?: number;
  readonly tgtOwnerName?: string;
  /** 446 = the password was wrong. */
  readonly result: number;
}

/** 14: a remote setting was changed. */
export interface RemoteSettingData {
  /** 0 = at the lock, 1 = in the app. */
  readonly initiatorType: number;
  readonly uid?: number;
  readonly uidNickname?: string;
  readonly userNickname?: string;
  readonly optType?: number;
  readonly setVal: string;
  readonly result: number;
}

/** 16: a theme operation (`THEME_OPERATE_RECORD_TYPE`). */
export interface ThemeData extends ByUser {
  readonly optType: number;
  readonly targetUserName?: string;
  readonly targetThemeName?: string;
  readonly result: number;
}

/** 17: a feature was switched. */
export interface FeatureData extends ByUser {
  readonly type: FeatureName;
  readonly val: number;
  readonly initiatorType?: number;
  /** 1 = asked for in the app, 0 = carried out by the lock. */
  readonly submitType?: number;
  readonly phoneModel?: string;
}

/** 18: users and keys of the lock. 24 to 27 are the same for the kinds 5 to 8. */
export interface AuthorisationData {
  /**
   * The kind: user 0 added, 1 deleted; key 2 added, 3 deleted; 4 user renamed; of a BJ6 lock 5 key
   * added, 6 deleted, 7 bound to a user, 8 bound to another one.
   */
  readonly optType?: number;
  readonly userName?: string;
  readonly oldUserName?: string;
  readonly localUid?: number | string;
  /** 0 finger or finger vein, 1 password, 2 face, 3 palm, 4 card. */
  readonly keyType?: number;
  readonly authType?: number;
  readonly masterUid?: string;
}

/** 19: a voice message was set (0) or deleted (1). Without a result it is on its way. */
export interface VoiceMessageData extends ByUser {
  readonly optType: number;
  readonly targetUserName?: string;
  readonly result?: number;
}

/** 15: the door was watched. 22: passage mode, 1 = on. 23: opened while in passage mode. */
export interface DoorData extends ByUser {
  readonly optType?: number;
  readonly result?: number;
}
