import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';

/**
 * Keys of a lock as the cloud stores them. `authKeyLabel` is the ID of a key that stays in the key service.
 */
export interface CloudKeys {
  authKeyLabel: string;
  authKeyPubKey: string;
  /** Permits the user to use the key `authKeyLabel`. */
  licenseToken: string;
  /** `totpKey`, encrypted for the user. */
  encTotpKey: string;
  /** `aesKey`, encrypted with `authKeyPubKey`. */
  encAesKey: string;
}

/** All keys of a D1 lock. The lock receives `totpKey` and `aesKey` unencrypted, over its own hotspot. */
export interface DeviceKeys extends CloudKeys {
  /** Secret of the lock's temporary passwords. */
  totpKey: string;
  /** Key for unlocking remotely. */
  aesKey: string;
}

export async function createDeviceKeys(
  buildLicenseRequest: (authKeyLabel: string, userKeyLabel: string) => string,
): Promise<DeviceKeys> {
  const keyService = new QEVManager();
  const phone = new SystemManager();
  const userKeyLabel = Config.getInstance().getUserKeyLabel() ?? '';
  const userPubKey = Config.getInstance().getUserPubKey() ?? '';

  const authKeyLabel = await keyService.createAuthKey(userKeyLabel);
  const authKeyPubKey = await keyService.getAuthKeyPublicKey(authKeyLabel);
  const licenseToken = await keyService.issueAuthKeyLicense(
    buildLicenseRequest(authKeyLabel, userKeyLabel),
    userKeyLabel,
  );
  const totpKey = await phone.generateRandomKey(16);
  const aesKey = await phone.generateRandomKey(16);
  return {
    authKeyLabel,
    authKeyPubKey,
    licenseToken,
    totpKey,
    encTotpKey: await keyService.encryptDataWithPublicKey(userPubKey, totpKey),
    aesKey,
    encAesKey: await keyService.encryptDataWithPublicKey(authKeyPubKey, encodeKeyForAes(aesKey)),
  };
}

/**
 * Converts a Base64 key to uppercase hex text, again in Base64. `aes.decrypt` expects this format when the
 * user answers a remote unlock request.
 */
function encodeKeyForAes(key: string): string {
  const hex = hexUtils.bytes2HexString(base64ToArrayBuffer(key));
  return arrayBufferToBase64(hexUtils.stringToBytes(hex));
}
