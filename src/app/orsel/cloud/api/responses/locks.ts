// Responses of the main back end about locks, their users and their records.
// Times are in milliseconds unless a field says otherwise.

/** A lock in the older lock list. */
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
  /** Names of phones that the account has recently authorised on the lock, separated by commas. */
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

/** Certificates and file keys of a lock with its own key pair. */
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
  /** The user's ID on the lock. 0 is the default user. */
  id: number;
  userName: string;
  displayName: string;
  phoneNumber: string;
  /** General locks only. */
  countryCode?: string;
  currentUser: boolean;
  /** 1 = administrator. */
  role: number;
  userId: number;
  portrait: string;
  status: number;
  /** A change that the lock hasn't applied yet, and the user who requested it. */
  operatingStatus: number;
  operatorId: number;
  /** 1 = the lock hasn't applied a new name yet: `modNickname`, in GBK and hex. */
  modNicknameStatus?: number;
  modNickname?: string;
}

/** A lock user's phone or card. */
export interface LockUserKey {
  sn: string;
  displayName: string;
  /** Manufacturer of the phone. */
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
  /** 1 = the lock hasn't applied a new name yet: `modNickname`, in GBK and hex. */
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
  /** The user's ID on the lock. 255 = a temporary password was used. */
  userId: number;
  keyDisplayName: string;
  currentUser: boolean;
  portrait?: string;
  imageUrl?: string;
  videoUrl?: string;
}

/** A visitor at the door asks to be let in. */
export interface RemoteUnlockTask {
  tid: string;
  /** The lock's serial number. */
  caller: string;
  deviceId: string;
  displayName: string;
  /** 0 = plain, 1 = with video, 2 = with a photo. */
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
