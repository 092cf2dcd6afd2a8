/*
 * Uploads a lock's unsaved keys in two signed requests, first the key data and then the signed-in
 * user's own master permission, and clears the local copy last. If either request fails, the error
 * skips that clearing, so a later call finds the same keys and goes through both steps again.
 */
import { D1_API } from '@orsel/cloud/api/D1_API';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { locks } from '@orsel/foundation/constants/locks';
import { ignoreAlreadyDone } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import type { CloudKeys } from './DeviceKeys';
import { saveUserPermission, signWithSession } from './saveUserPermission';
import type { UnsavedKeys } from './UnsavedKeys';

const { MASTER } = locks.DEVICE_ROLE;
const { ERR_HTTP_SERVER_DATA_EXIST } = errorCodes;

/**
 * Saves a lock's keys in the cloud. They stay on the phone until everything is saved, so that the next setup
 * of the lock can finish a failed attempt.
 */
export async function saveKeys(unsaved: UnsavedKeys, lockSn: string): Promise<void> {
  const keys = await unsaved.find(lockSn);
  if (!keys) {
    throw new Error('There are no keys to save for this lock');
  }
  // A repeated run may send data that the cloud already has from an earlier attempt, hence the
  // error code for existing data here and below.
  await ignoreAlreadyDone(saveKey(lockSn, keys), ERR_HTTP_SERVER_DATA_EXIST);
  await ignoreAlreadyDone(saveLicense(lockSn, keys), ERR_HTTP_SERVER_DATA_EXIST);
  await unsaved.put(lockSn, undefined);
}

async function saveKey(lockSn: string, keys: CloudKeys) {
  const { authKeyLabel, authKeyPubKey, encTotpKey, encAesKey } = keys;
  // The signature covers the session ID and these values joined in exactly this order, so
  // reordering the arguments changes the signed text.
  await D1_API.SAVE_LOCK_KEY_INFO({
    lockSn,
    remoteUnlockKeyLabel: authKeyLabel,
    remoteUnlockPubKey: authKeyPubKey,
    totp: encTotpKey,
    aesCiphertext: encAesKey,
    sign: await signWithSession(lockSn, authKeyLabel, authKeyPubKey, encTotpKey, encAesKey),
  });
}

function saveLicense(lockSn: string, keys: CloudKeys) {
  const { authKeyLabel, licenseToken, encTotpKey } = keys;
  return saveUserPermission({
    lockSn,
    remoteUnlockKeyLabel: authKeyLabel,
    toUid: Config.getInstance().getUserId(),
    licToken: licenseToken,
    totp: encTotpKey,
    role: MASTER,
  });
}
