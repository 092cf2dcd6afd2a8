import { D1_API } from '@orsel/cloud/api/D1_API';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';

/** With this somebody can use a D1 lock from afar. */
export interface UserPermission {
  lockSn: string;
  /** The lock's key in the key service, and the token with which the user may use it. */
  remoteUnlockKeyLabel: string;
  toUid: string | number;
  licToken: string;
  /** The secret of the lock's temporary passwords, enciphered for the user. */
  totp: string;
  /** One of DEVICE_ROLE. */
  role: number;
}

export async function saveUserPermission(permission: UserPermission) {
  const { lockSn, remoteUnlockKeyLabel, toUid, licToken, totp, role } = permission;
  const sign = await signWithSession(lockSn, remoteUnlockKeyLabel, toUid, licToken, totp, role);
  return D1_API.SAVE_LOCK_USER_AUTH_INFO({ ...permission, sign });
}

/** The signed-in user's signature of the session and these texts, written one after the other. */
export function signWithSession(...texts: (string | number)[]): Promise<string> {
  const config = Config.getInstance();
  return new QEVManager().signDataWithUserKey({
    signData: [config.getSessionId(), ...texts].join(''),
    userKeyLabel: config.getUserKeyLabel() ?? '',
  });
}
