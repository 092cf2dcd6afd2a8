import { D1_API } from '@orsel/cloud/api/D1_API';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';

/** Fetches the secret from which a D1 lock's temporary passwords are generated. */
export async function fetchD1PasswordSeed(lockSn: string): Promise<string> {
  const { data: auth } = await D1_API.GET_LOCK_AUTH_INFO({ lockSn });
  const keyLabel = Config.getInstance().getUserKeyLabel() ?? '';
  return new QEVManager().decryptDataWithUserKey(auth.totp, keyLabel);
}
