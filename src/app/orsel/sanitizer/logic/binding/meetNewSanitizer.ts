import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { localised } from '@orsel/devices/profiles/localised';
import { BleConstant as ble } from '../BleConstant';
import { insist, obtainNearby } from '../nearby/askNearby';
import { proveToNew } from '../nearby/proof';
import type { BindData } from './BindData';
import type { NewSanitizer } from './bindDevice';

/** Milliseconds: some sanitizers miss the first question on a fresh link. */
const FIRST_WAITS = [2000, 8000];

/** What a sanitizer without a code tells itself, to whoever stands before it. */
export async function readBindData(deviceMac: string): Promise<BindData> {
  const { localAuthKey, isActive, activeTime, hadBond } = await insist(FIRST_WAITS, (patience) =>
    obtainNearby(ble.CMD_GET_AUTH_INFO, ble.CMD_GET_AUTH_INFO_ACK, { patience }),
  );
  return { deviceMac, localAuthKey, isActive, activeTime, hadBond };
}

/**
 * Asks the sanitizer at the other end of the link for all that the cloud wants to know of it, once the
 * phone has shown that it has the right key. A code may tell the key; else the sanitizer does.
 */
export async function meetNewSanitizer(
  code: BindData,
  profile: DeviceProfile,
): Promise<NewSanitizer> {
  const { localAuthKey, isActive, activeTime, hadBond } = code.localAuthKey
    ? code
    : await readBindData(code.deviceMac);
  await proveToNew(localAuthKey);
  const { vkmSn } = await obtainNearby(ble.CMD_GET_DEVICE_INFO, ble.CMD_GET_DEVICE_INFO_ACK);
  return {
    ...{ vkmSn, localAuthKey, isActive, activeTime, hadBond },
    // The catalogue's names, which are those that the profiles go by.
    deviceModel: profile.DeviceModel ?? '',
    nickname: localised(profile, 'ProductName') ?? '',
  };
}
