// What the main back end answers about locks, their users and their records.
// Times are in milliseconds unless a field says otherwise.

/** A lock in the older list of the account's locks. */
export interface LockRow {
  id: number;
  name: string;
  lockSn: string;
  status: number;
  power: number;
  powerUnknow: boolean;
  online: boolean;
  battery: number;
  showType: number;
  /** The phones that the account has lately authorised on the lock, joined by commas. */
  mobiles: string;
  lastUpdateTime: number;
  connectType: number;
  master: boolean;
  deviceModel: string;
}

export interface LockHomeDetail {
  door?: number;
  power?: number;
  powerUnknow?: boolean;
  online?: boolean | number;
  activeTime?: number;
  remoteAuth?: number;
  lastUnlockRecord?: {
    operationType: number;
    producer?: string;
    timestamp: number | null;
    type: number;
    userName: string;
    currentUser: boolean;
    userId: number;
  } | null;
}

export interface LockVersion {
  currentVersion: string;
  /** Empty when the lock is up to date. */
  newVersion: string;
  descript?: string | null;
}

/** The certificates of a lock on the secure platform, and its keys for files. */
export interface LockCert {
  devCaCert: string;
  vkmCaCert: string;
  vkmSign: string;
  serverSign: string;
  pubKey: string;
  userEncFileAesKey: string;
  lockEncFileAesKey: string;
}

export interface LockUserRow {
  /** The number on the lock; 0 is its default user. */
  id: number;
  userName: string;
  displayName: string;
  phoneNumber: string;
  /** Of the phone number; General locks have it. */
  countryCode?: string;
  currentUser: boolean;
  /** 1 = administrator. */
  role: number;
  userId: number;
  portrait: string;
  status: number;
  /** A change that waits for the lock, and who asked for it. */
  operatingStatus: number;
  operatorId: number;
  /** 1 = a new name waits for the lock: `modNickname`, the hex text of its GBK bytes. */
  modNicknameStatus?: number;
  modNickname?: string;
}

/** A phone or a card of a lock user. */
export interface LockUserKey {
  sn: string;
  displayName: string;
  /** The phone's maker. */
  producer?: string;
  type?: number;
  status: number;
  operatingStatus: number;
  operatorId: number;
}

export interface LockUserDetail {
  status: number;
  operatingStatus: number;
  operatorId: number;
  passwordEnabled: number;
  faceId?: number;
  fingerCount: number;
  palmCount?: number;
  mobiles?: LockUserKey[] | null;
  nfcs?: LockUserKey[] | null;
  /** 1 = a new name waits for the lock: `modNickname`, the hex text of its GBK bytes. */
  modNicknameStatus?: number;
  modNickname?: string;
  customEnabled?: boolean | null;
  customEnabledStatus?: number;
  themeSyncedStatus?: number;
  themeId?: number;
  themeIdSyncing?: number;
  userThemeStatus?: number;
}

export interface UnlockRecord {
  logId: number;
  time: number;
  keyType: number;
  operationType: number;
  /** The number on the lock; 255 = opened with a temporary password. */
  userId: number;
  keyDisplayName: string;
  currentUser: boolean;
  portrait?: string;
  imageUrl?: string;
  videoUrl?: string;
}

/** Somebody stands at the door and asks to be let in. */
export interface RemoteUnlockTask {
  tid: string;
  /** The lock's serial. */
  caller: string;
  deviceId: string;
  displayName: string;
  /** 0 plain, 1 with video, 2 with a photo. */
  openType: number;
  rand: string;
  code: string;
  dealer: string;
  result: string;
  time: string;
  timeLeft: number;
  callStatus: number;
  imageUrl: string;
  voiceNetToken: string;
}

export interface RemoteUnlockOutcome {
  code?: number;
  closeReason?: number;
  userName?: string | null;
  mobile?: string;
  result?: string;
}
