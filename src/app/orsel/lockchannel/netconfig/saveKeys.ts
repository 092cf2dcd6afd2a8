import { D1_API } from '@orsel/cloud/api/D1_API';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Config } from '@orsel/foundation/session/Config';
import type { CloudKeys } from './DeviceKeys';
import { isRefusal } from './failures';
import { saveUserRight, signed } from './saveUserRight';
import type { Progress, UnsavedEntry, UnsavedKeys } from './UnsavedKeys';

const { MASTER } = locks.DEVICE_ROLE;

/**
 * Gives the cloud the keys that a lock has got. Neither call is repeated on its own account: what
 * fails here is made up by the next run with this lock.
 */
export async function saveKeys(unsaved: UnsavedKeys, lockSn: string): Promise<void> {
  let entry = await unsaved.find(lockSn);
  if (!entry) {
    throw new Error('There are no keys to save for this lock');
  }
  const { keys, savingKeys, savingLicense } = entry;
  const note = (progress: Partial<UnsavedEntry>) => {
    entry = { keys, ...entry, ...progress };
    return unsaved.put(lockSn, entry);
  };

  try {
    await once(
      savingKeys,
      () => saveKey(lockSn, keys),
      (progress) => note({ savingKeys: progress }),
    );
    await once(
      savingLicense,
      () => saveLicense(lockSn, keys),
      (progress) => note({ savingLicense: progress }),
    );
  } catch (failure) {
    if (isRefusal(failure)) {
      await unsaved.put(lockSn, undefined);
    }
    throw failure;
  }
  await unsaved.put(lockSn, undefined);
}

async function once(
  before: Progress | undefined,
  call: () => Promise<unknown>,
  note: (progress: Progress) => Promise<void>,
) {
  if (before === 'accepted') {
    return;
  }
  await note('tried');
  try {
    await call();
  } catch (failure) {
    // The call of an earlier run has arrived after all.
    const arrived =
      failure instanceof BaseException && failure.code === BaseException.ERR_HTTP_SERVER_DATA_EXIST;
    if (before !== 'tried' || !arrived) {
      throw failure;
    }
  }
  await note('accepted');
}

async function saveKey(lockSn: string, keys: CloudKeys) {
  const { authKeyLabel, authKeyPubKey, encTotpKey, encAesKey } = keys;
  await D1_API.SAVE_LOCK_KEY_INFO({
    lockSn,
    remoteUnlockKeyLabel: authKeyLabel,
    remoteUnlockPubKey: authKeyPubKey,
    totp: encTotpKey,
    aesCiphertext: encAesKey,
    sign: await signed(lockSn, authKeyLabel, authKeyPubKey, encTotpKey, encAesKey),
  });
}

function saveLicense(lockSn: string, keys: CloudKeys) {
  const { authKeyLabel, licenseToken, encTotpKey } = keys;
  return saveUserRight({
    lockSn,
    remoteUnlockKeyLabel: authKeyLabel,
    toUid: Config.getInstance().getUserId(),
    licToken: licenseToken,
    totp: encTotpKey,
    role: MASTER,
  });
}
