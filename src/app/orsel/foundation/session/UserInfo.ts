/**
 * The signed-in user. The cloud returns this at sign-in, and the app updates it when the user changes
 * something.
 */
export interface UserInfo {
  userId: number;
  /** The phone number. */
  account: string;
  countryCode?: string;
  sessionId: string;
  nickName: string;
  /** Null if the user has no avatar. */
  userAvatar: string | null;
  /** True after the first sign-in of a new account. */
  newUser: boolean;
  /** A setting of the older screens: locks open as soon as the phone is near and the app is running. */
  quickUnlock: boolean;
  /** ID of the user's key in the key service. */
  keyLabel?: string;
  userPubKey?: string;
}
