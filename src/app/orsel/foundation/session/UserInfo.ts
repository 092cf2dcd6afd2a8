/** The signed-in user. */
export interface UserInfo {
  userId: number;
  /** The phone number. */
  account: string;
  countryCode?: string;
  sessionId: string;
  nickName: string;
  userAvatar: string | null;
  newUser: boolean;
  /** A setting of the older screens: locks open as soon as the phone is near and the app is running. */
  quickUnlock: boolean;
  /** ID of the user's key in the key service. */
  keyLabel?: string;
  userPubKey?: string;
}
