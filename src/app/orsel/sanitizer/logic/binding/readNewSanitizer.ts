import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { localised } from '@orsel/devices/profiles/getLocalizedField';
import { BleConstant as ble } from '../BleConstant';
import { askForCode, proveToNew } from '../bluetooth/authentication';
import { insist, obtainNearby } from '../bluetooth/requestOverBle';
import type { BindData } from './BindData';
import type { NewSanitizer } from './bindDevice';

/** Milliseconds for all answers together, from the first question on. */
const HANDSHAKE = 15_000;
/** Some sanitizers miss the first question on a fresh link. */
const FIRST_WAITS = [2000, HANDSHAKE - 2000];

/** What a sanitizer without a code tells itself, to whoever stands before it. */
export async function readBindData(deviceMac: string, signal?: AbortSignal): Promise<BindData> {
  const { localAuthKey, isActive, activeTime, hadBond } = await insist(FIRST_WAITS, (patience) =>
    obtainNearby(ble.CMD_GET_AUTH_INFO, ble.CMD_GET_AUTH_INFO_ACK, { patience, signal }),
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
  const end = Date.now() + HANDSHAKE;
  const timeLeft = () => end - Date.now();
  const isKeyKnown = code.localAuthKey !== '';
  const { localAuthKey, isActive, activeTime, hadBond } = isKeyKnown
    ? code
    : await readBindData(code.deviceMac);
  const randomCode = await askForCode(isKeyKnown ? FIRST_WAITS : [timeLeft()]);
  await proveToNew(randomCode, localAuthKey, timeLeft());
  const question = { patience: timeLeft() };
  const { vkmSn } = await obtainNearby(
    ble.CMD_GET_DEVICE_INFO,
    ble.CMD_GET_DEVICE_INFO_ACK,
    question,
  );
  return {
    ...{ vkmSn, localAuthKey, isActive, activeTime, hadBond },
    // The catalogue's names, which are those that the profiles go by.
    deviceModel: profile.DeviceModel ?? '',
    nickname: localised(profile, 'ProductName') ?? '',
  };
}
