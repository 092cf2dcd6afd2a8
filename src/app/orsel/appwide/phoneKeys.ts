import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { clearKeyIds, getKeyIdByConnectType } from '@orsel/cloud/keys/phoneKeyIds';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

const channel = () => PeripheralBleService.getInstance();
const userId = () => Number(Config.getInstance().getUserId());

/** By it a lock knows this phone: 16 hex digits. */
export const getCerId = (keyType: number) => channel().getCertId(keyType, false);

export const checkSecurityHardware = () => channel().checkSecurityHardware();

/** 0: the phone's keys are all there. */
export const checkDeviceKeyIsComplete = () => channel().checkDeviceKeyStatus(userId());

/** The user has read that their keys are lost, so what is left of them goes. */
export async function lostKeyKnown(): Promise<void> {
  await channel().deleteDeviceKey(userId());
  clearKeyIds();
}

/** Tells the cloud of the key in the phone's own key store. None is told too, a failure never is. */
export async function reportAvailableKeyIds(): Promise<void> {
  const keyIds = await getKeyIdList(locks.USE_LOCAL_KEY_TYPE.KEYSTORE);
  await OrselAPI.REPORT_MOBILE_KEYIDS({ keyIds });
}

/** A list of one, as requests want it: a comma follows the id, and without a key it is empty. */
export async function getKeyIdList(keyType: number): Promise<string> {
  const keyId = await getKeyIdByConnectType(keyType);
  return keyId && `${keyId},`;
}
