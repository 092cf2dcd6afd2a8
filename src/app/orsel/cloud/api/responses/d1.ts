// Responses of the D1 locks' back end, and of a D1 lock on its hotspot.
// Times are in seconds unless a field says otherwise.

/** A user's key in the key service. */
export interface KeyServiceUserKey {
  uid: number | string;
  userKeyLabel: string;
  userPubKey: string;
}

export interface ProductGuide {
  guideTitle: string;
  guideUrl: string;
}

export interface D1LockRow {
  lockSn: string;
  nickname: string;
  master: boolean;
  deviceModel: string;
}

/** The signed-in user's permissions on a lock. */
export interface D1LockAuth {
  remoteUnlockKeyLabel: string;
  /** The lock's one-time-password key, encrypted for the user's key. */
  totp: string;
  licToken: string;
  /** The lock's unlock key, encrypted for the authorisation key. */
  aesCiphertext: string;
}

/** A user of a D1 lock or a sanitizer. */
export interface DeviceUser {
  uid: number | string;
  phoneNumber: string;
  nickname: string | null;
  /** 0 = owner, 1 = manager, 2 = user. */
  role: number;
  userAvatar: string;
}

export interface D1RemoteUnlockTask {
  tid: string;
  lockSn: string;
  /** A random value, encrypted with the lock's unlock key. */
  data: string;
  /** 0 = plain, 1 = with a photo. */
  taskType: number;
  imageUrl?: string;
  callStatus?: number;
}

export interface D1RemoteUnlockOutcome {
  code: number;
  closeReason?: number;
  userName?: string | null;
}

export interface D1UnlockRecord {
  openTime: number;
  type: number;
  lockUid?: number | null;
  displayName: string;
  portrait?: string;
  /** 1 = with a photo. */
  taskType?: number;
  imageUrl?: string;
}

export interface D1LastUnlockRecord {
  openTime: number;
  type: number;
  unlockResult: number;
  lockUid?: number | null;
  displayName: string;
}

export interface D1WarningRecord {
  triggerTime: number;
  importanceLevel: number;
  alarmType: number;
  isExistPhoto?: number;
  alartUrl?: string;
}

/** The lock's answer to a phone that has joined its hotspot. */
export interface NetConfigStartInfo {
  /** 0 = the lock has no keys yet, 1 = it only needs a Wi-Fi network. */
  status: number;
  lockSn: string;
  deviceModel?: string;
}

export interface WifiNetworkRow {
  SSID: string;
  authMode: number;
}
