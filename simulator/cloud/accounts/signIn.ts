/*
 * Opens a session for an account and builds the user record that the app receives, including what
 * the phone needs to restore the user's key.
 */
import type { UserRecord } from '@orsel/cloud/api/responses/account';
import type { World } from '../../world/World';
import type { Account } from './Account';
import { sessions } from './Sessions';

export function signIn(
  world: World,
  account: Account,
  phone: { readonly deviceId: string; readonly registrationId: string },
): UserRecord {
  // This also ends the account's earlier sessions, so their IDs stop working.
  const session = sessions(world).open(account, phone.deviceId, phone.registrationId);
  // `newUser` is read before it is cleared, so only the first sign-in reports true.
  const { newUser, userKey } = account;
  account.newUser = false;
  return {
    userId: account.userId,
    account: account.phoneNumber,
    sessionId: session.id,
    nickName: account.nickName,
    userAvatar: account.avatarUrl,
    newUser,
    quickUnlock: account.quickUnlock,
    keyLabel: userKey?.label,
    userPubKey: userKey?.publicKey,
    // If the cloud has created the user's key, the user's first phone needs this password to import the key.
    ...(userKey?.agentPassword &&
      account.certificates.length === 0 && {
        isPwdRestoreUserKey: true,
        agentPwd: userKey.agentPassword,
      }),
  };
}
