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
  /** True if the signed-in user administers the lock. */
  master: boolean;
  deviceModel: string;
}

/** The signed-in user's permissions on a lock. */
export interface D1LockAuth {
  /** Label of the lock's key pair in the key service. `licToken` permits the user to use this key pair. */
  remoteUnlockKeyLabel: string;
  /** The lock's secret for temporary passwords, encrypted with the user's public key. */
  totp: string;
  licToken: string;
  /** The lock's AES key for remote unlocking, encrypted with the lock's key pair. */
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

/** A visitor's request to open the door. */
export interface D1RemoteUnlockTask {
  tid: string;
  lockSn: string;
  /** A random value, encrypted with the lock's AES key. */
  data: string;
  /** 0 = without a photo, 1 = with a photo. */
  taskType: number;
  imageUrl?: string;
  /** One of `CONSTANT.REMOTE_UNLOCK_CALL_STATUS`. */
  callStatus?: number;
}

/**
 * `code`: 0 = opened, 1 = failed, 2 or 5 = timed out, 3 = refused, 4 = a user has answered, 6 = pending, 9999 =
 * replaced by a new request.
 */
export interface D1RemoteUnlockOutcome {
  code: number;
  closeReason?: number;
  userName?: string | null;
}

export interface D1UnlockRecord {
  openTime: number;
  /** One of `CONSTANT.D1_UNLOCK_KEY_TYPE`. */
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
  /** 1 or 3. `alarmType` is a `D1_LEVEL1_WARNING_TYPE` or a `D1_LEVEL3_WARNING_TYPE`. */
  importanceLevel: number;
  alarmType: number;
  isExistPhoto?: number;
  /** URL of the photo. */
  alartUrl?: string;
}

/** The lock's answer to a phone that has joined its hotspot. */
export interface NetConfigStartInfo {
  /** 0 = the lock still needs its cryptographic keys, 1 = it only needs a Wi-Fi network. */
  status: number;
  lockSn: string;
  deviceModel?: string;
}

export interface WifiNetworkRow {
  SSID: string;
  authMode: number;
}
