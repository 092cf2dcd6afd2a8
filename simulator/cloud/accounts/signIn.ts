import type { UserRecord } from '@orsel/cloud/api/responses/account';
import type { World } from '../../world/World';
import type { Account } from './Account';
import { sessions } from './Sessions';

/** Signs the account in on a phone, and out on any other. Returns the response for the app. */
export function signIn(
  world: World,
  account: Account,
  phone: { readonly deviceId: string; readonly registrationId: string },
): UserRecord {
  const session = sessions(world).open(account, phone.deviceId, phone.registrationId);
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
    // If another user shares a device with a person who has never signed in, the cloud creates the person's
    // key. The person's first phone needs `agentPwd` to import it.
    ...(userKey?.agentPassword &&
      account.certificates.length === 0 && {
        isPwdRestoreUserKey: true,
        agentPwd: userKey.agentPassword,
      }),
  };
}
