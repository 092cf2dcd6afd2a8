// Responses of the General locks' cloud. Times are in seconds unless a field says otherwise.

import type { Maybe } from '../call';

export interface GeneralLockAuth {
  isPasswordEnabled: boolean;
  /** The secret that the lock shares with the user, encrypted with the user's public key. */
  aesCiphertext: string;
  /** The user's ID on the lock. Empty if the ID is 0. */
  localUid: string;
  /** Not used. */
  rp?: number;
}

/** A change to a lock user that the lock hasn't applied yet. */
export interface PendingUserChange {
  /** One of `CONSTANT.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE`. */
  optType: number;
  /** The user's account. */
  toUid: number | string;
  /** The user's ID on the lock. */
  toLocalUid: number | string;
  toNickname?: string;
  countryCode?: string;
  phoneNumber?: string;
  /** Milliseconds. */
  ctime?: number;
  status: number;
  /** BJ6 locks only: identifies the key that is being bound to the user. */
  masterUid?: string;
}

/** A parameter that can be set remotely, such as whether users may view the door (`optType` 0). */
export interface RemoteSetting {
  type: number;
  uid: number;
  localUid: number;
  /** Kind of command: one of `CONSTANT.GENERAL_LOCK_MOP`. */
  mop: number;
  optType: number;
  /** `status` is the current value, `tmpStatus` the requested one. */
  status: string;
  tmpStatus: Maybe<string>;
  utime: number;
}

/** JSON strings: the configuration that the app has set, and the one that the lock has reported. */
export interface ParamsConfig {
  appConfig?: string;
  lockConfig?: string;
  /** The cloud's time in milliseconds. */
  timestamp: number;
}

export interface GeneralLockStatus {
  /** 0 = offline, 1 = online, 2 = asleep. Newer locks report their state in `onlineV2`. */
  online?: number;
  onlineV2?: number;
  /** 0 = not closed, 1 = closed and locked, 2 = closed, but unlocked. */
  door?: number;
  batteryValue?: number;
  /** Level of the backup battery. `battery1Status` 1 = it is charging. */
  battery1Value?: number;
  battery1Status?: number;
  /** One of `CONSTANT.LOCK_POWER_MODE`. */
  powerMode?: number;
  /** When the lock last reported its status, in milliseconds. */
  activeTime?: number;
  /** 1 = the lock stays unlocked (passage mode). */
  s_alwaysOpen?: number;
  /** JSON string: the lock's configuration. */
  configInfo?: string;
}

export interface UnlockPeriod {
  /** 2 = no period is stored, so the user can unlock at any time. */
  status: number;
  /** An object or its JSON string. */
  extData?: unknown;
}

export interface LookOutsideStatus {
  /** One of `CONSTANT.REMOTE_LOOK_OUTSIDE_CMD`. */
  code: number;
  voiceNetToken?: string;
}

/** Pictures and videos of an event from the lock's camera. Missing if there are none. */
export interface RecordMediaRow {
  imageUrl?: string;
  videoUrl?: string;
  /** True if the paid storage has expired and the user can renew it. */
  isDisplayPay?: boolean;
  isExpiredImage?: boolean;
  /** Number of days for which videos (`spec`) and pictures (`imageKeepDays`) are stored. */
  spec?: number | string;
  imageKeepDays?: number | string;
}

/** An event in the lock's log. `ctime` is the time when the cloud created the record. */
export interface OperateRecordRow extends RecordMediaRow {
  id: number;
  deviceId: string;
  type: number;
  time: number;
  ctime?: number;
  /** An object or its JSON string. Its fields depend on `type`. */
  data?: unknown;
}

/** A picture or video that the lock took on its own. `type` is the reason. */
export interface CaptureRecordRow extends RecordMediaRow {
  id: number;
  deviceId: string;
  type: number;
  time: number;
  ctime?: number;
}

/** An alarm. `alarmType` is one of `CONSTANT.GENERAL_LOCK_WARNING_TYPE`. Numbers may arrive as strings. */
export interface WarningRecordRow extends RecordMediaRow {
  id: number;
  deviceId: string;
  alarmType: number | string;
  subtype?: number | string | null;
  detectStatus?: number | string;
  importanceLevel: number | string;
  alarmDesc?: string;
  /** Alarms have these URLs instead of `imageUrl` and `videoUrl`. */
  alarmUrl?: string;
  alarmVideoUrl?: string;
  triggerTime: number;
  ctime?: number;
}

export interface ThemeRow {
  themeId: number;
  themeName: string;
  /** Values of `CONSTANT.THEME_TYPE` and `CONSTANT.THEME_DOWNLOAD_STATE`. */
  themeType: number;
  themeDownload: number;
  /** The user who uploaded the theme. */
  themeUploadUid: number;
  /** Positions among the themes on the lock (`themeDeviceSort`) and among all others. */
  themeDeviceSort: number;
  themeDefaultSort: number;
  /** JSON string: describes the picture. */
  themeDesc: string;
}

export interface ThemeLibrary {
  themelist: ThemeRow[];
  themeCount: {
    maxThemeCount: number;
    usedThemeCount: number;
    maxUploadThemeCount: number;
    isLimitedTimeFreeAvailable: boolean;
  };
}

export interface VoiceMessage {
  /** One of `CONSTANT.VoiceMessageStatus`. */
  status: number;
  /** JSON string: URL, type, duration and checksums of the file. */
  extData?: string;
}

export interface UploadedVoice {
  url: string;
  plainChecksum: string;
  encChecksum: string;
}
