// What the General-lock cloud answers. Times are in seconds unless a field says otherwise.

import type { Maybe } from '../call';

export interface GeneralLockAuth {
  isPasswordEnabled: boolean;
  /** The lock's unlock key, enciphered for the user's key. */
  aesCiphertext: string;
  /** The user's number on the lock; empty counts as "0". */
  localUid: string;
  rp?: number;
}

/** A change to a lock user that waits for the lock. */
export interface PendingUserSetting {
  optType: number;
  toUid: number | string;
  /** The number on the lock. */
  toLocalUid: number | string;
  toNickname?: string;
  countryCode?: string;
  phoneNumber?: string;
  /** In milliseconds. */
  ctime?: number;
  status: number;
  /** BJ6 locks: of the key that is being bound to the user. */
  masterUid?: string;
}

export interface RemoteSetting {
  type: number;
  uid: number;
  localUid: number;
  mop: number;
  optType: number;
  /** The value in force and the one asked for. */
  status: string;
  tmpStatus: Maybe<string>;
  utime: number;
}

/** The configuration as the app last set it and as the lock reported it, both JSON texts. */
export interface ParamsConfig {
  appConfig?: string;
  lockConfig?: string;
  /** The server's time. */
  timestamp: number;
}

export interface GeneralLockStatus {
  /** 0 off, 1 on, 2 asleep; `onlineV2` goes before it. */
  online?: number;
  onlineV2?: number;
  door?: number;
  batteryValue?: number;
  battery1Value?: number;
  battery1Status?: number;
  powerMode?: number;
  /** In milliseconds. */
  activeTime?: number;
  s_alwaysOpen?: number;
  /** JSON text of the device's configuration. */
  configInfo?: string;
}

export interface UnlockPeriod {
  status: number;
  /** A record or its JSON text. */
  extData?: unknown;
}

export interface LookOutsideStatus {
  /** 2 = the lock has joined the video room. */
  code: number;
  voiceNetToken?: string;
}

/** What the lock's camera saw of an event, if anything. */
export interface RecordMediaRow {
  imageUrl?: string;
  videoUrl?: string;
  /** The paid storage has run out, and the user can buy more. */
  isDisplayPay?: boolean;
  isExpiredImage?: boolean;
  /** For how many days the storage keeps videos, and pictures. */
  spec?: number | string;
  imageKeepDays?: number | string;
}

export interface OperateRecordRow extends RecordMediaRow {
  id: number;
  deviceId: string;
  type: number;
  time: number;
  ctime?: number;
  /** By `type`; a record or its JSON text. */
  data?: unknown;
}

export interface CaptureRecordRow extends RecordMediaRow {
  id: number;
  deviceId: string;
  type: number;
  time: number;
  ctime?: number;
}

/** The numbers may arrive as text. */
export interface WarningRecordRow extends RecordMediaRow {
  id: number;
  deviceId: string;
  alarmType: number | string;
  subtype?: number | string | null;
  detectStatus?: number | string;
  importanceLevel: number | string;
  alarmDesc?: string;
  alarmUrl?: string;
  alarmVideoUrl?: string;
  triggerTime: number;
  ctime?: number;
}

export interface ThemeRow {
  themeId: number;
  themeName: string;
  themeType: number;
  themeDownload: number;
  themeUploadUid: number;
  themeDeviceSort: number;
  themeDefaultSort: number;
  /** JSON text: the picture's descriptor. */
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
  /** 0 = none. */
  status: number;
  /** JSON text: the file's address, type, duration and checksums. */
  extData?: string;
}

export interface UploadedVoice {
  url: string;
  plainChecksum: string;
  encChecksum: string;
}
