// Responses of the main back end about accounts, phone keys and messages.
// Times are in milliseconds unless a field says otherwise.
import type { UserInfo } from '@orsel/foundation/session/UserInfo';

export interface SmsCodeResponse {
  /** The app sends this back together with the code that the user enters. */
  secretCode: string;
  /** Usually missing. If the cloud returns the code itself, the app enters it for the user. */
  code?: string | null;
}

/** Response of AUTHENTICATE_LOGIN and LOGIN_USE_CODE. */
export interface UserRecord extends UserInfo {
  /** True if the cloud has created a key for the user. The phone imports it with the password `agentPwd`. */
  isPwdRestoreUserKey?: boolean;
  agentPwd?: string;
}

export interface PhoneCert {
  /** ID of the certificate, not of the user. */
  uid: string;
  cert: string;
  /** Another ID of the certificate. The phone's key store needs both. */
  did: string;
}

/** A certificate that the account already has, for this or another phone. */
export interface KnownPhoneCert extends PhoneCert {
  /** The cloud's own ID for the key. Locks know the key by the certificate ID (`uid`) instead. */
  keyId: string;
  keyLabel: string;
  /** ID of the phone. */
  deviceId: string;
  /** The encrypted key. With it, another phone can restore the key. */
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
  /** Seconds. */
  startPromptTime: number;
  /** 1 = shown only once to each user. */
  promptType: number;
  /** JSON string: the HTML by locale code, and the `default` locale. */
  content: string;
}

export interface AppUpgrade {
  /** 0 = optional, anything else = forced. */
  type: number;
  /** Build number. */
  innerVersion: number;
  version: string;
  ctime: number;
  size: number;
  url: string;
  desc: string;
  /** JSON string: the description by locale code. */
  descV2: string;
}
