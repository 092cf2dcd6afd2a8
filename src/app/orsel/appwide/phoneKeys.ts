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

export const checkDeviceKeyIsComplete = () => bleService().checkDeviceKeyStatus(userId());

/** Deletes the user's keys from this phone, after the user has confirmed that keys were lost. */
export async function lostKeyKnown(): Promise<void> {
  await bleService().deleteDeviceKey(userId());
  clearKeyIds();
}

/** Reports the key in the phone's own key store to the cloud. */
export async function reportAvailableKeyIds(): Promise<void> {
  const keyIds = await getKeyIdAsList(locks.USE_LOCAL_KEY_TYPE.KEYSTORE);
  await OrselAPI.REPORT_MOBILE_KEYIDS({ keyIds });
}

/** The cloud expects a comma after each ID. */
export async function getKeyIdAsList(keyType: number): Promise<string> {
  const keyId = await getKeyIdByConnectType(keyType);
  return keyId && `${keyId},`;
}
