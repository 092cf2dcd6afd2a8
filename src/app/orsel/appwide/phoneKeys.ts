import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { clearKeyIds, getKeyIdByConnectType } from '@orsel/cloud/keys/phoneKeyIds';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

const bleService = () => PeripheralBleService.getInstance();
const userId = () => Number(Config.getInstance().getUserId());

/** Resolves with the ID of the phone's certificate: 16 hex digits. */
export function getCerId(keyType: number) {
  const isForLock = false;
  return bleService().getCertId(keyType, isForLock);
}

export const checkSecurityHardware = () => bleService().checkSecurityHardware();

/** Resolves with 0 if no key is missing. */
export const checkDeviceKeyIsComplete = () => bleService().checkDeviceKeyStatus(userId());

/** Deletes the user's remaining keys from this phone, after the user has confirmed that keys were lost. */
export async function lostKeyKnown(): Promise<void> {
  await bleService().deleteDeviceKey(userId());
  clearKeyIds();
}

/** Sends the cloud the ID of the key in the phone's key store. This isn't the certificate ID. */
export async function reportAvailableKeyIds(): Promise<void> {
  const keyIds = await getKeyIdAsList(locks.USE_LOCAL_KEY_TYPE.KEYSTORE);
  await OrselAPI.REPORT_MOBILE_KEYIDS({ keyIds });
}

/** The cloud expects a list: the ID with a comma at the end, or an empty text without a key. */
export async function getKeyIdAsList(keyType: number): Promise<string> {
  const keyId = await getKeyIdByConnectType(keyType);
  return keyId && `${keyId},`;
}
