import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';

/** What the cloud keeps of a lock's keys. The key `authKeyLabel` itself stays in the key service. */
export interface CloudKeys {
  authKeyLabel: string;
  authKeyPubKey: string;
  /** With which the user may use that key. */
  licenseToken: string;
  /** `totpKey`, enciphered for the user. */
  encTotpKey: string;
  /** `aesKey`, enciphered for the key `authKeyLabel`. */
  encAesKey: string;
}

/** The keys of one D1 lock, some of which the lock gets in the clear, on its own network. */
export interface DeviceKeys extends CloudKeys {
  totpKey: string;
  aesKey: string;
}

/** `licenseFor` writes the request with which the user gets the licence. */
export async function createDeviceKeys(
  licenseFor: (authKeyLabel: string, userKeyLabel: string) => string,
): Promise<DeviceKeys> {
  const keyService = new QEVManager();
  const phone = new SystemManager();
  const userKeyLabel = Config.getInstance().getUserKeyLabel() ?? '';
  const userPubKey = Config.getInstance().getUserPubKey() ?? '';

  const authKeyLabel = await keyService.createAuthKey(userKeyLabel);
  const authKeyPubKey = await keyService.getAuthKeyPublicKey(authKeyLabel);
  const licenseToken = await keyService.issueAuthKeyLicense(
    licenseFor(authKeyLabel, userKeyLabel),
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
    encAesKey: await keyService.encryptDataWithPublicKey(authKeyPubKey, inHex(aesKey)),
  };
}

/** The bytes as upper-case hex text, again in Base64: so the lock's key is read elsewhere too. */
function inHex(key: string): string {
  const hex = hexUtils.bytes2HexString(base64ToArrayBuffer(key));
  return arrayBufferToBase64(hexUtils.stringToBytes(hex));
}
