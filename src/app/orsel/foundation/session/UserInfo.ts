/** The signed-in user, as the cloud told at sign-in and as the user has changed it since. */
export interface UserInfo {
  userId: number;
  /** The phone number. */
  account: string;
  countryCode?: string;
  sessionId: string;
  nickName: string;
  /** Nothing for who has none. */
  userAvatar: string | null;
  /** Has signed in for the first time. */
  newUser: boolean;
  quickUnlock: boolean;
  /** Names the user's key in the key-protection service. */
  keyLabel?: string;
  userPubKey?: string;
}
