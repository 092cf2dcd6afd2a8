// What the main back end answers about accounts, phone keys and messages.
// Times are in milliseconds unless a field says otherwise.
import type { UserInfo } from '@orsel/foundation/session/UserInfo';

export interface SmsCodeResponse {
  /** Goes back with the code that the user types. */
  secretCode: string;
  /** The code itself, when the back end spares the user the typing. */
  code?: string | null;
}

/** The user, as both ways of signing in answer. */
export interface UserRecord extends UserInfo {
  /** The key service holds the user's key, which this phone takes over with `agentPwd`. */
  isPwdRestoreUserKey?: boolean;
  agentPwd?: string;
}

export interface PhoneCert {
  /** The certificate's id. */
  uid: string;
  cert: string;
  did: string;
}

/** A certificate that the account already has, on this phone or on another. */
export interface KnownPhoneCert extends PhoneCert {
  /** Names the key in the cloud's lists ("cloud key id"). */
  keyId: string;
  keyLabel: string;
  deviceId: string;
  cipherTextKey: string;
}

export interface MessageRow {
  id: number;
  type: number;
  title: string;
  data: string;
  time: number;
  /** 1 = read. */
  read: number;
  imageUrl?: string;
  videoUrl?: string;
}

export interface Announcement {
  id: number;
  type: number;
  /** In seconds. */
  startPromptTime: number;
  /** 1 = shown once to each user. */
  promptType: number;
  /** JSON text: the HTML by locale code, and the `default` locale. */
  content: string;
}

export interface AppUpgrade {
  /** 0 = optional, anything else = forced. */
  type: number;
  innerVersion: number;
  version: string;
  ctime: number;
  size: number;
  url: string;
  desc: string;
  /** JSON text: the description by locale code. */
  descV2: string;
}
