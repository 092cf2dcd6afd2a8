// Responses of the main back end about locks, their users and their records.
// Times are in milliseconds unless a field says otherwise.

/** A lock in the list of the older home screen. */
export interface LockRow {
  id: number;
  name: string;
  lockSn: string;
  status: number;
  /** Battery level in percent, unless `powerUnknow` is true. */
  power: number;
  powerUnknow: boolean;
  online: boolean;
  /** Not used. `power` has the battery level. */
  battery: number;
  /** One of `LOCK_INFO_SHOW_TYPE_…`. */
  showType: number;
  /** Names of phones that the account has recently authorised on the lock, separated by commas. */
  mobiles: string;
  lastUpdateTime: number;
  /** Where the phone's key for the lock is stored: one of `USE_LOCAL_KEY_TYPE`. */
  connectType: number;
  /** True if the signed-in user administers the lock. */
  master: boolean;
  deviceModel: string;
}

export interface LockHomeDetail {
  /** 0 = not closed, 1 = closed and locked, 2 = closed, but unlocked. */
  door?: number;
  power?: number;
  powerUnknow?: boolean;
  online?: boolean | number;
  /** When the lock last reported its status. */
  activeTime?: number;
  /** 0 = remote unlocking is switched off. */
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
  /** The lock's own certificate, despite the name. */
  devCaCert: string;
  vkmCaCert: string;
  /** The manufacturer's signature. */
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
  /** The user's account. */
  userId: number;
  portrait: string;
  /** 0 = enabled, 1 = suspended. */
  status: number;
  /** A change that the lock hasn't applied yet: 0 = none, 1 = enable, 2 = suspend. */
  operatingStatus: number;
  /** The user who requested this change. */
  operatorId: number;
  /** 1 = the lock hasn't applied the new name yet. `modNickname` is the hex of its GBK bytes. */
  modNicknameStatus?: number;
  modNickname?: string;
}

/** A lock user's phone or card. `status` and `operatingStatus` have the same values as for `LockUserRow`. */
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
  /** Number of faces. */
  faceId?: number;
  fingerCount: number;
  palmCount?: number;
  mobiles?: LockUserKey[] | null;
  nfcs?: LockUserKey[] | null;
  /** 1 = the lock hasn't applied the new name yet. `modNickname` is the hex of its GBK bytes. */
  modNicknameStatus?: number;
  modNickname?: string;
  /** True if the lock shows the user's theme. */
  customEnabled?: boolean | null;
  /** Pending change of `customEnabled`: 0 = none, 1 = on, 2 = off. */
  customEnabledStatus?: number;
  /** 1 = the lock hasn't received the new theme (`themeIdSyncing`) yet. */
  themeSyncedStatus?: number;
  themeId?: number;
  themeIdSyncing?: number;
  /** 0 = off, 1 = still picture, 2 = animated picture. */
  userThemeStatus?: number;
}

export interface UnlockRecord {
  logId: number;
  time: number;
  /** One of `CONSTANT.UNLOCK_KEY_TYPE`. `operationType` is an `UNLOCK_KEY_OPT_TYPE`. */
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

/** A visitor's request to open the door. */
export interface RemoteUnlockTask {
  tid: string;
  /** The lock's serial number. */
  caller: string;
  deviceId: string;
  displayName: string;
  /** 0 = without a picture, 1 = with video, 2 = with a photo. */
  openType: number;
  /** The user's answer to the lock must contain `rand` and `code`. */
  rand: string;
  code: string;
  dealer: string;
  result: string;
  time: string;
  /** What is left of the purchased video time. */
  timeLeft: number;
  /** One of `CONSTANT.REMOTE_UNLOCK_CALL_STATUS`. */
  callStatus: number;
  imageUrl: string;
  /** Token for the video call. */
  voiceNetToken: string;
}

/** How a visitor's request has ended. */
export interface RemoteUnlockOutcome {
  /** An `errorCodes.ERROR_HTTP_REMOTE_UNLOCK_…`. With any other code, the request is still open. */
  code?: number;
  /**
   * For a closed request: 0 = opened, 1 = refused, 2 = timed out, 3 = cancelled by the lock, 4 = timed out
   * after a user had answered, 106 = wrong password, 107 = the lock was opened or managed on site.
   */
  closeReason?: number;
  userName?: string | null;
  mobile?: string;
  result?: string;
}
