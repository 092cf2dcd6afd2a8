import { D1_API } from '@orsel/cloud/api/D1_API';
import type { KeyServiceUserKey } from '@orsel/cloud/api/responses/d1';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { isUnanswered } from '@orsel/cloud/rest/requestFailures';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import { saveUserPermission } from '@orsel/lockchannel/netconfig/saveUserPermission';
import { ensureUserKey } from '../ensureUserKey';

export interface AddedUser extends KeyServiceUserKey, PhoneNumber {
  readonly role: number;
}

/** Allows a person to control the lock remotely. */
export async function addLockUser(
  lockSn: string,
  person: PhoneNumber,
  role: number,
  buildLicenseRequest: (authKeyLabel: string, userKeyLabel: string) => string,
) {
  const keyService = new QEVManager();
  const ownKeyLabel = Config.getInstance().getUserKeyLabel() ?? '';
  const { data: auth } = await D1_API.GET_LOCK_AUTH_INFO({ lockSn });
  const key = await ensureUserKey(person);

  // The new user needs a license for the lock's key, and the secret for temporary passwords.
  const request = buildLicenseRequest(auth.remoteUnlockKeyLabel, key.userKeyLabel);
  const licToken = await keyService.issueAuthKeyLicense(request, ownKeyLabel);
  const secret = await keyService.decryptDataWithUserKey(auth.totp, ownKeyLabel);
  const response = saveUserPermission({
    lockSn,
    remoteUnlockKeyLabel: auth.remoteUnlockKeyLabel,
    toUid: key.uid,
    licToken,
    totp: await keyService.encryptDataWithPublicKey(key.userPubKey, secret),
    role,
  });
  // If only the response was lost, the cloud has added the user anyway.
  const resultData = await verifyOnFailure<unknown>(
    response,
    async (failure) => isUnanswered(failure) && isLockUser(lockSn, key.uid),
  );
  const toUserInfo: AddedUser = { ...key, ...person, role };
  return { resultData, toUserInfo };
}

export async function isLockUser(lockSn: string, uid: string | number): Promise<boolean> {
  const { data: users } = await D1_API.GET_LOCK_USER_LIST({ lockSn });
  return !!users?.some((user) => String(user.uid) === String(uid));
}
