import { D1_API } from '@orsel/cloud/api/D1_API';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';

/** Allows a user to control a D1 lock remotely. */
export interface UserPermission {
  lockSn: string;
  /** ID of the lock's key in the key service. `licToken` permits the user to use it. */
  remoteUnlockKeyLabel: string;
  toUid: string | number;
  licToken: string;
  /** Secret of the lock's temporary passwords, encrypted for the user. */
  totp: string;
  /** One of DEVICE_ROLE. */
  role: number;
}

export async function saveUserPermission(permission: UserPermission) {
  const { lockSn, remoteUnlockKeyLabel, toUid, licToken, totp, role } = permission;
  const sign = await signWithSession(lockSn, remoteUnlockKeyLabel, toUid, licToken, totp, role);
  return D1_API.SAVE_LOCK_USER_AUTH_INFO({ ...permission, sign });
}

/** Signs the session ID and `texts`, joined without separators, with the key of the signed-in user. */
export function signWithSession(...texts: (string | number)[]): Promise<string> {
  const config = Config.getInstance();
  return new QEVManager().signDataWithUserKey({
    signData: [config.getSessionId(), ...texts].join(''),
    userKeyLabel: config.getUserKeyLabel() ?? '',
  });
}
